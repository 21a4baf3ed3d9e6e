#pragma once
// For the formulas of the stat calculator alone: how terms are put together, and those that other records give.
#include "engine/base/numbers.h"
#include "growth/abilities/ability_state.h"
#include "growth/mercenaries/mercenary_state.h"
#include "growth/mercenaries/soldier_equipment.h"
#include "growth/relics/relics.h"
#include "growth/relics/statues/statue_state.h"
#include "growth/weapon/weapon.h"
#include "modes/challenges/challenge_stage.h"
#include "player/stats/calculate_manager.h"
#include "server/game_clock.h"
#include "shell/game_manager.h"

inline const SoldierEquipment& Equipment() { return Game().Of<SoldierEquipment>(); }
inline const WeaponInfo& Tier() { return Game().Of<Weapon>().weaponinfo_list.at(Game().Of<Weapon>().Weapon_Type); }
inline auto OfWeapon(auto getter) {
  return (Game().Of<Weapon>().*getter)(Game().Of<Weapon>().Weapon_Type, Game().Of<Weapon>().reinforce_Level);
}
inline double LimitBreak(Ablity_type type) { return Game().Of<AbilityState>().Ability_한계돌파_적용(type); }
inline int HoldingEffect(SoldierType soldier) { return Game().Of<MercenaryState>().용병_보유지속효과(soldier); }
inline int Statue(int number) { return Game().Of<StatueState>().조각상_능력치(number); }
inline int Offerings(int number) { return Game().Of<Relics>().Offering_num.at(number - 1) / 100; }
inline int TeacherFloor() { return Game().Of<ChallengeStage>().Teacher_Floor; }
inline ChallengeStage::TeacherBuff Teacher() { return Game().Of<ChallengeStage>().Teacher_Get_Buff(); }
inline bool HotTime() { return Game().Of<GameClock>().is_hot_time; }

// Whole numbers are added up in 64 bits, so that no sum of slots can overflow on the way.
inline int64_t Wide(int value) { return value; }
template <typename T>
const T& Wide(const T& value) {
  return value;
}

template <typename T, typename Value>
T To(const Value& value) {
  if constexpr (std::same_as<T, int> && std::integral<Value>) {
    return static_cast<int>(
        std::clamp<int64_t>(value, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
  } else {
    return static_cast<T>(value);
  }
}

// The order counts: a sum is one of whole numbers until the first `float` joins it, and of floats until the first
// `double` does.
template <typename... Terms>
auto Add(const Terms&... terms) {
  return (... + Wide(terms));
}
template <typename T, typename... Terms>
T Sum(const Terms&... terms) {
  return To<T>(Add(terms...));
}
// A sum as a chance, which stays within 0 and 100 %.
template <typename... Terms>
float Rate(const Terms&... terms) {
  return std::clamp<float>(Add(terms...), 0, 100);
}

// The value raised by one percentage after the other, calculated in the value's own type.
template <int kUnit = 100, typename T, typename... Percents>
T Raised(T value, const Percents&... percents) {
  ((value = To<T>(value + Wide(value) * percents / kUnit)), ...);
  return value;
}

// The whole `scale`-ths of a percentage, of which `Width` holds no more than fit. A `float` stays one on the way.
template <std::integral Width = int64_t>
Width Parts(std::floating_point auto percent, int scale) {
  return engine::Truncate<Width>(percent * scale);
}

// A big amount takes a percentage only in whole hundredths, or other parts, of a percent.
template <std::integral Width = int64_t>
void RaiseByParts(BigInteger& amount, std::floating_point auto percent, int scale = 100) {
  amount += amount * Parts<Width>(percent, scale) / (100 * scale);
}
