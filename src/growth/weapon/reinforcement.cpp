#include "growth/weapon/reinforcement.h"

#include "battle/stage/stage.h"
#include "engine/base/random.h"
#include "goods/can_pay.h"
#include "growth/weapon/weapon.h"
#include "growth/weapon/weapon_texts.h"
#include "player/player_info.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"

namespace {

constexpr int kLevelsBetweenSpinel = 10;
constexpr Reword kCurrencies[]{Reword::골드, Reword::백금화, Reword::커버스톤};  // by `gold_type`

AttemptResult Succeed(Weapon& weapon) {
  weapon.Fail_Count = 0;
  ++weapon.reinforce_Level;
  Tell(Deed::WeaponLevelGained);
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
  Tell(Deed::WeaponFailed, weapon.Fail_Count);
  return AttemptResult::Failure;
}

std::optional<_Reword_Item> PriceAt(int tier, int level) {
  const Weapon& weapon = Game().Of<Weapon>();
  const bool promotes = level >= Weapon::kTopLevel;
  if (tier > weapon.LastTier() || (promotes && tier == weapon.LastTier())) return std::nullopt;
  if (promotes) return _Reword_Item{Reword::커버스톤, weapon.weaponinfo_list.at(tier + 1).pay_coverstone};
  const WeaponInfo& row = weapon.weaponinfo_list.at(tier);
  if ((level + 1) % kLevelsBetweenSpinel == 0) return _Reword_Item{Reword::스피넬, row.pay_spinel};
  if (row.gold_type < 0 || row.gold_type >= std::ssize(kCurrencies)) return std::nullopt;
  return _Reword_Item{kCurrencies[row.gold_type], row.pay_gold};
}

bool IsAtPlatinum(int tier, int level) { return tier == Game().Of<Weapon>().Change_Platinum_Weapon_Type && level == 0; }

std::vector<_Reword_Item> MostOfAttempts(int count, bool past_platinum) {
  constexpr int kStepsATier = Weapon::kTopLevel + 1;  // with the promotion
  return MostOf(count, [&](int successes) -> std::optional<NextAttempt> {
    const int steps = Game().Of<Weapon>().reinforce_Level + successes;
    const int tier = Game().Of<Weapon>().Weapon_Type + steps / kStepsATier, level = steps % kStepsATier;
    const std::optional<_Reword_Item> price = PriceAt(tier, level);
    if (!price || (successes > 0 && !past_platinum && IsAtPlatinum(tier, level))) return std::nullopt;
    // Here the press ends, so what the next weapon would cost means nothing to him.
    if (successes > 0 && !CanPay(*price)) return std::nullopt;
    return NextAttempt{*price, level == Weapon::kTopLevel};
  });
}

// What both kinds of press share.
AttemptPress 강화하기(std::vector<PaidAction::Condition> conditions, std::vector<_Reword_Item> at_most,
                      std::function<void(AttemptRun&)> attempts) {
  const Weapon& weapon = Game().Of<Weapon>();
  conditions.insert(conditions.begin(), {!weapon.IsAtMax(), InfoType::최대강화});
  return AttemptPress::Of(
      {
          .conditions = std::move(conditions),
          .at_most = std::move(at_most),
          .log = {"무기강화",
                  {{"강화시작", nullptr},
                   {"무기강화단계", *weapon.reinforce_Level},
                   {"무기이름", weapon.Get_weaponInfo_Name(weapon.Weapon_Type)},
                   {"보유커버스톤", std::to_string(*Game().Of<PlayerInfo>().coverStone)}}},
      },
      [attempts = std::move(attempts)](AttemptRun& run) {
        attempts(run);
        Tell(Deed::WeaponStrengthened, static_cast<int>(run.results.size()));
      },
      [&weapon](const AttemptRun&) {
        if (weapon.IsAtMax()) Publiclibrary::NoticePoPUP_Global(InfoType::최대강화);
      });
}

}  // namespace

std::optional<_Reword_Item> NextReinforcementPrice() {
  return PriceAt(Game().Of<Weapon>().Weapon_Type, Game().Of<Weapon>().reinforce_Level);
}

bool CanReinforce() {
  const std::optional<_Reword_Item> price = NextReinforcementPrice();
  return price && CanPay(*price);
}

bool ReinforcementNeedsExchange() {
  if (Game().Of<Stage>().current_Stage < Game().Of<Stage>().Change_Platinum_Stage) return false;
  const std::optional<_Reword_Item> price = NextReinforcementPrice();
  return price && price->reword == Reword::골드 && !CanReinforce();
}

AttemptPress Reinforce(int count, bool& Gold_Change) {
  return 강화하기(
      {{CanReinforce(), InfoType::재화부족}}, MostOfAttempts(count, Gold_Change),
      [count, &Gold_Change](AttemptRun& run) {
        Weapon& weapon = Game().Of<Weapon>();
        while (std::ssize(run.results) < count) {
          if (IsAtPlatinum(weapon.Weapon_Type, weapon.reinforce_Level) && !std::exchange(Gold_Change, true)) {
            Publiclibrary::NoticePoPUP(WeaponText("백금화알림"));
            break;
          }
          const std::optional<_Reword_Item> price = NextReinforcementPrice();
          if (!price || !run.Pay(*price)) break;
          run.results.push_back(Upgarde_Weapon(weapon));
        }
      });
}

AttemptPress ReinforceWithPass() {
  Weapon& weapon = Game().Of<Weapon>();
  const _Reword_Item pass{Reword::무기강화권, 1};
  return 강화하기({{weapon.Success_Pass > 0, InfoType::재화부족},
                   {weapon.reinforce_Level < Weapon::kTopLevel, WeaponText("강화권사용_제한알림")}},
                  {pass}, [&weapon, pass](AttemptRun& run) {
                    if (run.Pay(pass)) run.results.push_back(Succeed(weapon));
                  });
}
