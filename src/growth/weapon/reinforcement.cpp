#include "growth/weapon/reinforcement.h"

#include "battle/stage/stage.h"
#include "engine/base/random.h"
#include "events/event_missions.h"
#include "goods/can_pay.h"
#include "goods/paid_action.h"
#include "growth/weapon/weapon.h"
#include "player/player_info.h"
#include "progress/achievements/achieve.h"
#include "progress/mission.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"

namespace {

constexpr int kLevelsBetweenSpinel = 10;
constexpr Reword kCurrencies[]{Reword::골드, Reword::백금화, Reword::커버스톤};  // by `gold_type`

constexpr struct {
  int failures;  // in a row
  AchievementType achievement;
} kStreaks[]{{15, AchievementType::성공의어머니}, {10, AchievementType::해탈한무기}, {5, AchievementType::의문의무기}};

AttemptResult Succeed(Weapon& weapon) {
  weapon.Fail_Count = 0;
  ++weapon.reinforce_Level;
  Game().mission->Get_Mission(MissionList::미션4번, 1);
  return AttemptResult::Success;
}

AttemptResult Upgarde_Weapon(Weapon& weapon) {
  if (weapon.reinforce_Level >= Weapon::kTopLevel) {
    weapon.reinforce_Level = Weapon::kTopLevel + 1;
    return AttemptResult::Promotion;
  }
  if (engine::Chance("weapon reinforcement").Happens(weapon.reinforcement_probability(weapon.reinforce_Level + 1))) {
    return Succeed(weapon);
  }
  weapon.Fail_Count = engine::AddClamped(*weapon.Fail_Count, 1);
  for (const auto& [failures, achievement] : kStreaks) {
    if (weapon.Fail_Count >= failures) Achieve(achievement);
  }
  return AttemptResult::Failure;
}

// What both kinds of press share.
AttemptRun 강화하기(std::vector<PaidAction::Condition> conditions, const std::function<void(AttemptRun&)>& attempts) {
  const Weapon& weapon = *Game().weapon;
  conditions.insert(conditions.begin(), {!weapon.IsAtMax(), InfoType::최대강화});
  AttemptRun run;
  PaidAction{
      .conditions = std::move(conditions),
      .log = {"무기강화",
              {{"강화시작", nullptr},
               {"무기강화단계", *weapon.reinforce_Level},
               {"무기이름", weapon.Get_weaponInfo_Name(weapon.Weapon_Type)},
               {"보유커버스톤", std::to_string(*Game().playerInfo->coverStone)}}},
      .change =
          [&] {
            attempts(run);
            CountForEventMissions(EventDeed::무기강화, static_cast<int>(run.results.size()));
          },
      .tables = {TableList::Specificity, TableList::PlayerInfo, TableList::Weapon, TableList::Mission},
      .tell =
          [&] {
            if (weapon.IsAtMax()) Publiclibrary::NoticePoPUP_Global(InfoType::최대강화);
          },
  }
      .Run();
  return run;
}

}  // namespace

std::optional<_Reword_Item> NextReinforcementPrice() {
  const Weapon& weapon = *Game().weapon;
  if (weapon.IsAtMax() || weapon.Weapon_Type > weapon.LastTier()) return std::nullopt;
  if (weapon.reinforce_Level >= Weapon::kTopLevel) {
    return _Reword_Item{Reword::커버스톤, weapon.weaponinfo_list.at(weapon.Weapon_Type + 1).pay_coverstone};
  }
  const WeaponInfo& tier = weapon.weaponinfo_list.at(weapon.Weapon_Type);
  if ((weapon.reinforce_Level + 1) % kLevelsBetweenSpinel == 0) return _Reword_Item{Reword::스피넬, tier.pay_spinel};
  if (tier.gold_type < 0 || tier.gold_type >= std::ssize(kCurrencies)) return std::nullopt;
  return _Reword_Item{kCurrencies[tier.gold_type], tier.pay_gold};
}

bool CanReinforce() {
  const std::optional<_Reword_Item> price = NextReinforcementPrice();
  return price && CanPay(*price);
}

bool ReinforcementNeedsExchange() {
  if (Game().stage->current_Stage < Game().stage->Change_Platinum_Stage) return false;
  const std::optional<_Reword_Item> price = NextReinforcementPrice();
  return price && price->reword == Reword::골드 && !CanReinforce();
}

AttemptRun Reinforce(int count, bool& Gold_Change) {
  Weapon& weapon = *Game().weapon;
  return 강화하기({{CanReinforce(), InfoType::재화부족}}, [&](AttemptRun& run) {
    while (std::ssize(run.results) < count) {
      const bool at_change = weapon.Weapon_Type == weapon.Change_Platinum_Weapon_Type && weapon.reinforce_Level == 0;
      if (at_change && !std::exchange(Gold_Change, true)) break;
      const std::optional<_Reword_Item> price = NextReinforcementPrice();
      if (!price || !run.Pay(*price)) break;
      run.results.push_back(Upgarde_Weapon(weapon));
    }
  });
}

AttemptRun ReinforceWithPass() {
  Weapon& weapon = *Game().weapon;
  const std::string not_now = TextsOf{LocalTableType::무기강화팝업}("강화권사용_제한알림");
  return 강화하기(
      {{weapon.Success_Pass > 0, InfoType::재화부족}, {weapon.reinforce_Level < Weapon::kTopLevel, not_now}},
      [&](AttemptRun& run) {
        if (run.Pay({Reword::무기강화권, 1})) run.results.push_back(Succeed(weapon));
      });
}
