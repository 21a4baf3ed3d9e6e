#include "backend/backend.h"

#include <benchmark/benchmark.h>

#include "engine/base/temporary_folder.h"

namespace backend {
namespace {

// A signed-in player on a file of his own, with a worker as in the game.
struct Player {
  engine::TemporaryFolder folder;
  Backend service{{.path = folder.path / "bench.db"}};
  Session session{service, {"bench", "bench"}, Session::Queue::Worker};

  Player() { session.SignIn(); }
  ~Player() { session.Stop(); }
};

void SaveNineTables(benchmark::State& state) {
  Player player;
  Json columns;  // about as large as the fullest player tables
  for (int i = 0; i < 120; ++i) columns["column_number_" + std::to_string(i)] = std::string(24, '7');
  std::vector<Request> updates;
  for (int i = 0; i < 9; ++i) {
    const std::string table = "Table" + std::to_string(i);
    updates.push_back(Update(table, player.session.Call(Insert(table, columns)).body["inDate"], columns));
  }
  for (auto _ : state) {
    if (!player.session.Call(Transaction(updates)).Success()) state.SkipWithError("not saved");
  }
}
BENCHMARK(SaveNineTables)->Unit(benchmark::kMicrosecond)->UseRealTime();

void WriteGameLog(benchmark::State& state) {
  Player player;
  const Json content{{"티켓개수", 3}, {"보상전골드", "123456789012345678901234567890"}, {"소탕횟수", 10}};
  for (auto _ : state) {
    if (!player.session.Call(Log("황금동굴입장", content)).Success()) state.SkipWithError("not written");
  }
}
BENCHMARK(WriteGameLog)->Unit(benchmark::kMicrosecond)->UseRealTime();

}  // namespace
}  // namespace backend
