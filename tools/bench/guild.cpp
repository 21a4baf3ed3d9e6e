/*
 * Measures the loading of a full guild and a frame of the guild battle. The guild is filled
 * through service calls before the timing begins, so a pass holds only the loading.
 */
#include <benchmark/benchmark.h>

#include "guild/battle/battle_data.h"
#include "stand/stand.h"

namespace {

void FillHisGuild(Stand& stand) {
  stand.SignIn(PlayerKind::Late);
  Service().Call(backend::ContributeGoods(backend::guild::kExp, std::end(backend::guild::kLevelEnds)[-1]));
  // Starts at 1, since the player himself holds one place: of twenty, nineteen are left for Owl1
  // to Owl19.
  for (int i = 1; i < backend::guild::kMostMembers; ++i) {
    stand.OtherPlayer("Owl" + std::to_string(i)).Call(backend::ApplyToGuild(OwnGuild()->inDate));
  }
}

// Record, goods, members, and the rows of all twenty.
void GuildLoadOfTwenty(benchmark::State& state) {
  Stand stand;
  FillHisGuild(stand);
  for (auto _ : state) {
    LoadGuildNow();
    SetMyGuildMemberDatas([](const LoadedMembers& members) { benchmark::DoNotOptimize(members.get()); });
    Service().Poll();
  }
}
BENCHMARK(GuildLoadOfTwenty)->Unit(benchmark::kMillisecond);

void GuildBattleFrame(benchmark::State& state) {
  Stand stand;
  stand.StartInMainScene(PlayerKind::Late);
  stand.GoTo("GuildBattle");
  for (auto _ : state) stand.world.Frame();
}
BENCHMARK(GuildBattleFrame)->Unit(benchmark::kMicrosecond)->Iterations(1800);  // half a minute, so the fight goes on

}  // namespace
