#include "growth/manuals/art_loadout.h"
#include "growth/manuals/manual_actions.h"
#include "player/player_info.h"
#include "stand/feature.h"
#include "stand/habit.h"

namespace {

// Learns the six manuals, cheapest first. Then he opens the traits and raises the best of them, and climbs two kinds of
// art level by level, with the score to wear them, and puts what is left over into the other traits.
struct ManualReader : Habit {
  using Habit::Habit;
  static constexpr std::array kKinds{Awakening_Kind::광기, Awakening_Kind::진보, Awakening_Kind::근본};

  void Often() override {
    if (game.Of<PlayerInfo>().Awakening_Condtion()) return;
    const Manual& cheapest = *std::ranges::min_element(Manuals(), {}, &Manual::Level);
    if (cheapest.Buy().WouldRun()) cheapest.Buy().Run();
  }

  void EachVisit() override {
    if (!game.Of<PlayerInfo>().Awakening_Condtion()) return;
    while (RaiseBestTraits() || BuyNext()) continue;
    Equip();
  }

  // The highest art of a kind that he has upgraded.
  Awakening_Sword Best(Awakening_Kind kind) const {
    Awakening_Sword best;
    for (const Awakening_Sword& art : Awakening_SwordInfo::All()) {
      if (art.kind == kind && game.Of<Awakening_SwordInfo>().비급각성_강화개수(art) > 0) best = art;
    }
    return best;
  }

  bool BuyNext() const {
    const Awakening_SwordInfo& arts = game.Of<Awakening_SwordInfo>();
    int wanted = 0;
    for (const Awakening_Kind kind : kKinds) wanted += kOwnArts.Get_Point(Best(kind));

    std::optional<Awakening_Sword> next;
    for (const Awakening_Sword& art : Awakening_SwordInfo::All()) {
      const bool liked = art.IsPassive() || art.kind == kKinds[0] || art.kind == kKinds[1] ||
                         (art.kind == kKinds[2] && art.Level == Awakening_Level::Lv1);  // it only fills the last slot
      const bool full = arts.비급각성_강화개수(art) == Awakening_SwordInfo::Get_MaxLevel(art.Level);
      if (liked && !full && (!next || art.Level < next->Level) && arts.IsOpen(art)) next = art;
    }
    // Who plans opens the traits before he climbs any further.
    const bool for_traits = !player.hasty && arts.Awakening_AddScore < kTraitsFromScore;
    if (wanted > kOwnArts.Max_Point() || (for_traits && next && next->Level > Awakening_Level::Lv2)) {
      return ExtendScore().WouldRun() && ExtendScore().Run();
    }
    if (next) return UpgradeArt(*next, 1).WouldRun() && UpgradeArt(*next, 1).Run();
    return std::ranges::any_of(Specific_SwordInfo::Nodes(), [this](auto trait) { return Raise(trait); });
  }

  bool Raise(Specific_SwordInfo::Node trait) const {
    return game.Of<Awakening_SwordInfo>().Awakening_AddScore >= kTraitsFromScore && UpgradeTrait(trait, 1).WouldRun() &&
           UpgradeTrait(trait, 1).Run();
  }
  // Only those of one tree count on the main stage.
  bool RaiseBestTraits() const {
    return !player.hasty && std::ranges::any_of(Specific_SwordInfo::Nodes(), [this](auto trait) {
      return trait.tree == Specific_SwordInfo::SkillType::선제공격 && Raise(trait);
    });
  }

  void Equip() const {
    kOwnArts.전체장착해제();
    for (const Awakening_Kind kind : kKinds) {
      for (const Awakening_Sword& art : Awakening_SwordInfo::All() | std::views::reverse) {
        const bool owned = art.kind == kind && game.Of<Awakening_SwordInfo>().비급각성_강화개수(art) > 0;
        const bool fits = kOwnArts.장착된점수총합() + kOwnArts.Get_Point(art) <= kOwnArts.Max_Point();
        if (owned && fits && kOwnArts.Select_Option(art)) break;
      }
    }
  }

  void Report(Json& line) const override {
    int levels = 0;
    for (const Manual& manual : Manuals()) levels += manual.Level();
    line["manual_levels"] = levels;
    line["art_points"] = kOwnArts.장착된점수총합();
  }
};

const HabitEntry kManuals(HabitTurn::Spend, MakeHabit<ManualReader>);

bool HasAllManuals() { return Game().Of<PlayerInfo>().Awakening_Condtion(); }
const FeatureEntry kManualFeatures([]() -> Features {
  return {
      {.name = "manuals",
       .progress = [] { return Sum(Manuals(), &Manual::Level); },
       .top = [] { return Count(Manuals()) * Manual::kMostLevel; }},
      {"secret arts", HasAllManuals, [] { return kOwnArts.장착된점수총합(); }},
      {"manual traits", HasAllManuals, [] { return Game().Of<Specific_SwordInfo>().InitSkillLevelToReward(); }},
  };
});

}  // namespace
