#include <regex>

#include "backend/backend.h"
#include "battle/stage/stage.h"
#include "events/event.h"
#include "game_test.h"
#include "modes/dungeons/sanctuary/forgotten_sanctuary.h"
#include "modes/hub/allowance.h"
#include "progress/passes.h"
#include "server/stored_times.h"
#include "server/tables/table.h"
#include "store/store.h"

namespace {

using namespace engine;

constexpr double kCentury = 36524 * 86400.0;

// Whether the game ends before the clock is right again.
class WrongClockTest : public GameTest, public testing::WithParamInterface<bool> {
 protected:
  ~WrongClockTest() override { device::SetClockBack(-static_cast<double>(device::ClockSetBack().count()) / 1000); }
};

TEST_P(WrongClockTest, LeavesNothingInItsFutureAndPaysNothingAgain) {
  clock.Advance(kCentury);
  SignIn(PlayerKind::Late);
  Allowance::EntryInit();
  Frames(2);
  ASSERT_EQ(DataManager::Now().Year(), 2126);
  game.Of<Stage>().GD_Enter_Count = 0;
  game.Of<ForgottenSanctuary>().ShopInitTime = DataManager::Get_Init_Monday_12AM_ServerTime();
  game.Of<Passes>().Free_Count[3] = true;
  data.Server_Save();

  if (GetParam()) Quit();
  device::SetClockBack(kCentury);
  if (GetParam()) {
    data.Connect(backend::Session::Queue::Polled, false).SignIn();
    data.LoadAtOnce();
  } else {
    Sleep(0);
  }
  Frames(2);
  EXPECT_EQ(DataManager::Now().Year(), 2026);
  EXPECT_EQ(data.OfflineTime, 0);
  EXPECT_EQ(game.Of<Event>().Season_Month, 202603);
  for (const auto& [id, table] : Table::All()) {
    const std::string row = table->Write().dump();
    if (!data.Indate(id).empty()) EXPECT_FALSE(row.contains("\"2126-")) << table->Name() << row;
  }

  const auto& sanctuary = game.Of<ForgottenSanctuary>();  // which keeps two times in one column
  EXPECT_EQ(sanctuary.InitTime.Date(), ServerTime(2026, 3, 3));
  EXPECT_EQ(sanctuary.ShopInitTime.Date(), ServerTime(2026, 3, 9));

  for (const bool next_day : {false, true}) {
    if (next_day) PassDays(1);
    Allowance::EntryInit();
    EXPECT_EQ(game.Of<Stage>().GD_Enter_Count > 0, next_day);
    EXPECT_EQ(game.Of<Passes>().Free_Count[3], !next_day);
  }
}

INSTANTIATE_TEST_SUITE_P(Ends, WrongClockTest, testing::Bool());

class StoredTimesTest : public GameTest {};

// A time that nobody has listed is left alone for a little more than a month.
TEST_F(StoredTimesTest, EachIsPulledBackByItsOwnPeriod) {
  SignIn(PlayerKind::Late);
  data.Is_Complete = false;
  const std::regex time(R"(\d{4}-\d\d-\d\dT[\d:.]+Z)");
  const std::string ahead = DataManager::Now().AddDays(31.5).ToText();
  for (const auto& [id, table] : Table::All()) {
    table->Read(Json::parse(std::regex_replace(table->Write().dump(), time, ahead)));
    PullBackTimes(*table);
    const Json row = table->Write();
    for (const auto& [column, value] : row.items()) {
      EXPECT_FALSE(value.dump().contains(ahead))
          << table->Name() << "." << column << " needs its period in the rules of its table";
    }
  }
}

}  // namespace
