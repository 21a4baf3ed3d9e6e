#include "growth/techniques/technique_actions.h"
#include "player/player_info.h"
#include "stand/feature.h"
#include "stand/habit.h"

namespace {

// Learns what he can, and fights with the element that is furthest behind, since synergies want several.
struct Techniques : Habit {
  using Habit::Habit;

  void Often() override {
    while (CanLearnTechnique(LearnedTechniques() + 1) && LearnTechnique(LearnedTechniques() + 1)) EachVisit();
  }
  void EachVisit() override {
    if (LearnedTechniques() == 0) return;
    const auto techniques = std::views::iota(1, std::min(LearnedTechniques(), kBaseTechniques) + 1);
    ChooseTechnique(std::ranges::min(techniques, {}, [this](int technique) {
      return game.Of<PlayerInfo>().ElementExp(PlayerTechniques::Get_Property(technique))->Get();
    }));
  }
  void Report(Json& line) const override { line["technique"] = LearnedTechniques(); }
};

const HabitEntry kTechniques(HabitTurn::Claim, MakeHabit<Techniques>);

const FeatureEntry kTechniqueFeatures([]() -> Features {
  return {
      {.name = "techniques",
       .progress = LearnedTechniques,
       .top = [] { return Count(engine::EnumNames<Swordsmanship>()) - 1; }},
      {.name = "elements", .progress = [] { return *Game().Of<PlayerInfo>().WindExp > 0; }},
  };
});

}  // namespace
