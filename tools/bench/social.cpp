#include <benchmark/benchmark.h>

#include "backend/backend.h"
#include "backend/requests/chat.h"
#include "engine/base/temporary_folder.h"

namespace {

void PollWithNothingNew(benchmark::State& state) {
  const engine::TemporaryFolder folder;
  backend::Backend service({.path = folder.path / "bench.db"});
  backend::Session player(service, {"bench", "bench"});
  player.SignIn();
  player.Call(backend::SetNickname("bench"));
  const std::string channel = player.Call(backend::ChatChannels(backend::kPublicChat)).Rows().at(0).at("inDate");
  const int64_t number = player.Call(backend::ChatJoin(channel)).body.at("number");
  for (auto _ : state) {
    if (!player.Call(backend::ChatPoll(channel, number)).Success()) state.SkipWithError("not polled");
  }
}
BENCHMARK(PollWithNothingNew)->Unit(benchmark::kMicrosecond);

void OwnRankAmongTenThousand(benchmark::State& state) {
  constexpr int kPlayers = 10'000;
  backend::Backend service({.path = ":memory:", .rankings = {{.id = "bench", .score = "Score"}}});
  std::optional<backend::Session> player;
  for (int score = kPlayers; score > 0; --score) {  // the last one has the most above him
    player.emplace(service, backend::Account{std::to_string(score), "bench"});
    player->SignIn();
    player->Call(backend::PostScore("bench", "Scores", player->Call(backend::Insert("Scores")).body.at("inDate"),
                                    {{"Score", score}}));
  }
  for (auto _ : state) {
    if (!player->Call(backend::OwnRank("bench", 50)).Success()) state.SkipWithError("not ranked");
  }
}
BENCHMARK(OwnRankAmongTenThousand)->Unit(benchmark::kMillisecond)->Iterations(100);

}  // namespace
