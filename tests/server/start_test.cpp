#include "backend/backend.h"
#include "engine/widgets/widgets.h"
#include "player/stats/player_stat.h"
#include "server/fixture.h"
#include "server/game_service.h"
#include "server/start_up.h"
#include "server/tables/table.h"
#include "shell/error_popup.h"

namespace {

using namespace engine;

class StartTest : public ServerTest {
 protected:
  // The start as the loading screen runs it. Returns the seconds of play that it took.
  double Load() {
    if (!IsConnected()) game.Of<GameService>().Connect(backend::Session::Queue::Polled);
    EXPECT_TRUE(Service().SignIn().Success());
    game.Of<StartUp>().Begin();
    const double begin = clock.Seconds();
    while (!IsInPlay() && !ShownError() && clock.Seconds() < begin + 120) Frames(1);
    return clock.Seconds() - begin;
  }
  // The tables that the start loads.
  std::vector<const Table*> Loaded() const {
    std::vector<const Table*> loaded;
    for (const auto& [id, table] : Table::All()) {
      if (!RowId(id).empty()) loaded.push_back(table);
    }
    return loaded;
  }
};

TEST_F(StartTest, LoadsANewPlayerAndFindsHimAgain) {
  EXPECT_NEAR(Load(), 2.5, 0.5);
  ASSERT_TRUE(IsInPlay());
  EXPECT_EQ(game.Of<StartUp>().percent, 100);
  EXPECT_EQ(game.Of<StartUp>().doing.Get(), "세계로 들어가는 중…");
  Wait(2.1);
  EXPECT_EQ(world.SceneName(), "MainScene");
  game.Of<PlayerStat>().damage_Level = 12;
  Save();
  Frames(1);
  Kill();
  EXPECT_EQ(game.Of<PlayerStat>().damage_Level, 0);
  EXPECT_NEAR(Load(), 2.5, 0.5);
  EXPECT_EQ(game.Of<PlayerStat>().damage_Level, 12);
}

TEST_F(StartTest, CanBeLeftWhileItWaits) {
  game.Of<GameService>().Connect(backend::Session::Queue::Polled).faults = {{.late = backend::Fault::kNever}};
  game.Of<StartUp>().Begin();
  Frames(2);
  SaveAndQuit();
  Frames(1);
  EXPECT_TRUE(device::QuitAsked());
}

TEST_F(StartTest, CreatesEveryTableOnce) {
  SignIn();
  Restart();
  for (const auto& [id, table] : Table::All()) {
    EXPECT_EQ(RowId(id).empty(), table->Columns().empty()) << table->Name() << " in start_up.cpp's steps";
  }
  for (const Table* table : Loaded()) {
    const Json rows = Service().Call(backend::ReadOwnRows(table->Name())).Rows();
    ASSERT_EQ(rows.size(), 1u) << table->Name();
    EXPECT_EQ(rows[0].at("inDate"), RowId(table->Id()));
    for (const Table::Column& column : table->Columns()) EXPECT_TRUE(rows[0].contains(column.name)) << column.name;
  }
}

TEST_F(StartTest, KeepsTheServersApart) {
  game.Of<GameService>().region = 1;
  SignIn();
  for (const auto& [id, table] : Table::All()) {
    const bool only_korea = id == "AdventureGuide" || id == "FastGrowth";
    EXPECT_EQ(RowId(id).empty(), only_korea || table->Columns().empty()) << table->Name();
  }
  game.Of<PlayerStat>().damage_Level.Quiet(5);
  Save();
  Restart();
  EXPECT_EQ(game.Of<PlayerStat>().damage_Level, 0);
  Quit();
  game.Of<GameService>().region = 1;
  SignIn();
  EXPECT_EQ(game.Of<PlayerStat>().damage_Level, 5);
}

TEST_F(StartTest, EndsWithSoundValuesOrAnErrorWhateverATableHolds) {
  const Json damages[] = {1e300, "x", nullptr, "", Json::array(), -1, Json::array({nullptr}), "[]", Json::object()};
  SignIn();
  for (const Table* table : Loaded()) {
    SCOPED_TRACE(table->Name());
    const TableName id = table->Id();
    Restart();
    const std::string in_date = RowId(id);
    const Json row = Row(id);
    Json sound = Json::object(), damaged = Json::object();
    for (const Table::Column& column : table->Columns()) {
      sound[column.name] = row.at(column.name);
      damaged[column.name] = damages[damaged.size() % std::size(damages)];
    }
    ASSERT_TRUE(Service().Call(backend::Update(table->Name(), in_date, damaged)).Success());
    Kill();
    std::filesystem::remove(folder.path / "korea.db.copy");
    const ExpectErrors errors;
    SignIn();
    EXPECT_NE(IsInPlay(), ShownError() != nullptr);
    if (!IsInPlay()) {
      Save();
      SaveAndQuit();
      Frames(2);
      for (const auto& [column, value] : damaged.items()) EXPECT_EQ(Row(id).at(column), value);
    }
    EndPlay();
    ASSERT_TRUE(Service().Call(backend::Update(table->Name(), in_date, sound)).Success());
  }
}

TEST_F(StartTest, EndsWithAnErrorWhenTheServiceFails) {
  const backend::Fault faults[] = {{.operation = "insert", .table = "Pass", .status = 403},
                                   {.operation = "serverTime", .status = 500},
                                   {.operation = "chartList", .status = 500},
                                   {.operation = "readOwnRows", .table = "Quest", .status = 500},
                                   {.operation = "mailList", .status = 500},
                                   {.operation = "readOwnRows", .table = "Post", .late = backend::Fault::kNever}};
  for (const backend::Fault& fault : faults) {
    SCOPED_TRACE(fault.operation + " " + fault.table);
    Kill();
    const ExpectErrors errors;
    game.Of<GameService>().Connect(backend::Session::Queue::Polled).faults = {fault};
    Load();
    EXPECT_FALSE(IsInPlay());
    ASSERT_TRUE(ShownError());
    EXPECT_EQ(errors.errors.size(), 1u);
  }
}

}  // namespace
