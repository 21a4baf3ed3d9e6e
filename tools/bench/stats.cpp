#include <benchmark/benchmark.h>

#include "engine/base/numbers.h"
#include "growth/abilities/ability_state.h"
#include "growth/weapon/weapon.h"
#include "player/stats/calculate_manager.h"
#include "shell/game_manager.h"

namespace {

// All that the stat calculator does for one critical hit of the hero, late in the game.
void StatsOfAHit(benchmark::State& state) {
  GameManager game;
  game.Of<Weapon>().weaponinfo_list = {{.attack = engine::Power(10, 20), .hp = 100}};
  for (auto& addition : game.Of<AbilityState>().암시장_Add) addition = 1'000'000;
  for (auto& level : game.Of<AbilityState>().Ability_한계돌파) level = 1'000'000;
  CalculateManager& stats = game.Of<CalculateManager>();
  stats.VisitSlots([](std::string_view, auto& slot) { slot = 50; });
  stats.VisitSlots([]<typename T>(std::string_view, T& slot) {
    if constexpr (std::same_as<T, BigInteger>) slot = engine::Power(7, 177);  // 150 digits
  });
  for (auto _ : state) {
    BigInteger damage = stats.Get_Damage_Cal(false, true);
    damage = damage * stats.Get_Critical_Damage_Cal() / 100;
    benchmark::DoNotOptimize(damage);
    benchmark::DoNotOptimize(stats.Get_Critical_Rate() + stats.모험가최종데미지_Cal() +
                             stats.Get_Physical_Damage(true) + stats.Get_Armor_Down() + stats.종합스테이지피해량() +
                             stats.종합보스공격력_Cal(true));
  }
}
BENCHMARK(StatsOfAHit);

}  // namespace
