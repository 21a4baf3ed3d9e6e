#include "goods/can_pay.h"
#include "growth/armour/armour_piece.h"
#include "growth/armour/armour_state.h"
#include "habits/guide.h"
#include "player/player_info.h"
#include "shell/public_library.h"
#include "stand/habit.h"

namespace {

// At each visit he puts up to half of his spinel and offerings into the armour.
struct Armourer : Habit {
  using Habit::Habit;
  static constexpr int kMostPresses = 100;  // of each kind, a piece and visit

  void EachVisit() override {
    if (GuideAsksFor(kForRelics) && !GuideAsksFor(kForShield)) return;  // they take all that he has
    std::map<Reword, BigInteger> kept;
    for (const Reword kind : {Reword::스피넬, Reword::바친제물})
      kept[kind] = player.Keeps<BigInteger>(Publiclibrary::재화_현재보유개수(kind) / 2);
    const auto spares = [&](const _Reword_Item& price) {
      return CanPay({price.reword, price.Count + kept[price.reword]});
    };
    const auto repeat = [](const auto& press) {
      for (int i = 0; i < kMostPresses && press(); ++i) continue;
    };
    const int level = game.Of<PlayerInfo>().swordsmanship_Level;
    for (const ArmorPiece& piece : ArmorPiece::All()) {
      repeat([&] {
        return piece.IsOpen() && !piece.IsFull() && spares(piece.Upgarde_Armor(1).action.Price().front()) &&
               !piece.Upgarde_Armor(5).Run().results.empty();
      });
      repeat([&] {
        return level >= kReinforceFromLevel && piece.IsFull() && piece.Stars() < ArmourState::kMostReinforce &&
               std::ranges::all_of(ArmorPiece::ReinforcePrice(), spares) && piece.Reinforce();
      });
      repeat([&] {
        return level >= kTranscendFromLevel && piece.Transcendence() < ArmorTranscendence::LimitTranscendenceLevel &&
               spares({Reword::바친제물, piece.TranscendenceRow().Cost}) && piece.TranscendenceLevelUp().Run();
      });
    }
  }

  void Report(Json& line) const override {
    int levels = 0;
    for (const ArmorPiece& piece : ArmorPiece::All()) levels += piece.Level();
    line["armour_levels"] = levels;
    line["armour_stars"] = game.Of<ArmourState>().Armor_Reinforce_Sum();
  }
};

const HabitEntry kArmour(HabitTurn::Spend, MakeHabit<Armourer>);

}  // namespace
