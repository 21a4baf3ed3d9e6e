#include "growth/abilities/ability_rolls.h"
#include "growth/abilities/ability_state.h"
#include "growth/abilities/limit_break.h"
#include "growth/weapon/weapon.h"
#include "player/player_info.h"
#include "stand/feature.h"
#include "stand/habit.h"
#include "store/shops/exchanges.h"

namespace {

// Buys the day's cheaper ability stones and raises his grade with them; rolls for attack at that grade, keeping what he
// has found; and from the best grade on breaks limits.
struct Abilities : Habit {
  using Habit::Habit;
  static constexpr int kSpinelKept = 50'000, kExchangesADay = 10, kRollsAVisit = 20, kDrawsAVisit = 20;
  // What little else raises so far.
  static constexpr std::array kWanted{Ablity_type::최종공격력, Ablity_type::최종치명타피해량,
                                      Ablity_type::최소최대데미지, Ablity_type::스테이지피해량};

  AbilityState& Owned() const { return game.Of<AbilityState>(); }
  bool IsRich() const { return game.Of<PlayerInfo>().spinel > player.Keeps(kSpinelKept); }

  bool IsOpen() const override { return game.Of<Weapon>().Weapon_Type >= AbilityState::kFromWeaponTier; }

  void EachDay() override {
    for (int i = 0; i < kExchangesADay && IsRich() && Exchange("어빌리티석교환소", 1).Run(); ++i) continue;
  }

  void EachVisit() override {
    while (PromoteAbility().WouldRun() && PromoteAbility().Run()) continue;
    Roll();
    for (int i = 0; i < kRollsAVisit && IsCrippled(); ++i) Roll();
    if (Owned().Ability_Rate == Ablity_Rate::SS) BreakLimits();
  }

  // Such a demerit can take all of his damage in a mode, or much of it everywhere.
  bool IsCrippled() const {
    const Ablity_type demerit = Owned().Get_Ablity(Owned().Ability_Apply_Number).back().Ablity_Type;
    return demerit == Ablity_type::황금동굴피해량 || demerit == Ablity_type::광산입구피해량 ||
           std::ranges::count(kWanted, demerit) > 0;
  }

  void Roll() const {
    AutoRoll run;
    run.preset = Owned().Ability_Apply_Number;
    if (!player.hasty) {
      for (const Ablity_type type : kWanted) run.wishes[type] = Owned().Ability_Rate;
    }
    int of_his_grade = 0;
    for (size_t i = 0; i < kMerits; ++i) {
      const Ablity_Struct& line = Owned().Get_Ablity(run.preset)[i];
      if (line.ablity_Rate != Owned().Ability_Rate) continue;
      ++of_his_grade;
      run.locks[i] = run.wishes.erase(line.Ablity_Type) > 0;
    }
    if (run.wishes.empty()) run.locks.back() = false;  // one has to be free
    // Who buys at first sight is content with any line of his grade.
    const bool wants = (player.hasty ? of_his_grade == 0 : !run.wishes.empty()) && IsRich();
    if (!(wants || IsCrippled()) || !run.Begin().Run()) return;
    for (int i = 1; run.Step() && i < kRollsAVisit && IsRich(); ++i) continue;
    run.AutoSettingSave();
  }

  void BreakLimits() const {
    if (!*Owned().Support_Claimed) ClaimAbilitySupport().Run();
    if (Owned().현재내각성가져오기() == AbilityState::kLastStage) {
      if (TranscendLimits().WouldRun()) TranscendLimits().Run();
      return;
    }
    BlackMarket::Time_Check();
    do {
      if (BlackMarket::Regrade().WouldRun()) BlackMarket::Regrade().Run();
      if (BlackMarket::Buy().WouldRun()) BlackMarket::Buy().Run();
    } while (BlackMarket::Reopen().Price().front().reword == Reword::암시장이용권 && BlackMarket::Reopen().Run());
    for (int i = 0; i < kDrawsAVisit && DrawLimitBreak().WouldRun(); ++i) {
      if (!DrawLimitBreak().Run()) return;
      const std::vector<Ablity_Struct>& options = Owned().ChoiceAbility;
      BreakOption(std::ranges::min_element(options, {}, &Ablity_Struct::ablity_Rate) - options.begin());
    }
  }

  void Report(Json& line) const override { line["ability_grade"] = engine::EnumName(*Owned().Ability_Rate); }
};

const HabitEntry kAbilities(HabitTurn::Spend, MakeHabit<Abilities>);

bool HasBestAbilities() { return *::Abilities().Ability_Rate == Ablity_Rate::SS; }
const FeatureEntry kAbilityFeatures([]() -> Features {
  return {
      {"abilities", FromWeaponTier(AbilityState::kFromWeaponTier),
       [] { return std::to_underlying(*::Abilities().Ability_Rate); }},
      {"limit break", HasBestAbilities, [] { return Sum(::Abilities().Ability_한계돌파); }},
      {"black market", HasBestAbilities, [] { return Sum(::Abilities().암시장_Add); }},
  };
});
const FeatureEntry kStages([] {
  return Steps("limit break", 1, AbilityState::kLastStage, [] { return ::Abilities().현재내각성가져오기(); });
});

}  // namespace
