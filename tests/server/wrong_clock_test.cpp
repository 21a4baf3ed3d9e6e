#include <regex>

#include "backend/backend.h"
#include "backend/description.h"
#include "battle/stage/stage.h"
#include "engine/objects/server_clock.h"
#include "events/event.h"
#include "game_test.h"
#include "growth/mercenaries/mercenary_state.h"
#include "modes/dungeons/sanctuary/forgotten_sanctuary.h"
#include "modes/hub/allowance.h"
#include "progress/attendance/boards.h"
#include "progress/passes.h"
#include "server/mail_rows.h"
#include "server/service.h"
#include "server/stored_times.h"
#include "server/tables/table.h"
#include "service/server_process.h"
#include "social/mail/mail.h"
#include "store/store.h"

namespace {

using namespace engine;

constexpr double kDay = 86400, kCentury = 36524 * kDay;

// The service's clock is set while the game's own runs on.
class SetClockTest : public GameTest {
 protected:
  ~SetClockTest() override { device::SetClockBack(-static_cast<double>(device::ClockSetBack().count()) / 1000); }
  // Not at the date of the last save, as `SignIn` would.
  void StartByTheClock() {
    data.Connect(backend::Session::Queue::Polled, false).SignIn();
    data.LoadAtOnce();
  }
};

// By how many days the clock is wrong.
class LeapingClockTest : public SetClockTest, public testing::WithParamInterface<int> {
 protected:
  // All that the player has, a row a line.
  Json Rows() {
    Json rows = Json::object();
    for (const auto& [id, table] : Table::All()) {
      if (!data.Indate(id).empty()) rows[table->Name()] = table->Write();
    }
    // When a month ends, its pass pays what it has gathered.
    rows["Event_28"]["EventGoods"] = *game.Of<Event>().Event_Goods_Count + *game.Of<Event>().Event_accrue_Goods;
    rows["Event_28"].erase("AccrueGoods");
    rows["PlayerInfo"].erase("Exp");  // begins anew with each level
    for (const PostItemClass& mail : WaitingMail()) rows["mail"][mail.Indate] = ToJson(mail);
    return rows;
  }

  void BuyWhatEnds() {
    StartInMainScene(PlayerKind::Late);
    game.Of<Store>().ExpBoost_Package = true;
    game.Of<Store>().ExpBoost_Package_StartTime = DataManager::Now();
    game.Of<Event>().Event_Package_Pass = true;
    game.Of<Event>().Event_accrue_Goods = 40;
    data.session().Call(InsertMail({.Context = "bought", .EndDate = DataManager::Now().AddDays(365), .Price = 5}));
    FetchPlayerMail();
    data.session().Poll();
  }

  // Names what has become less. Progress and times may have gone on, and rewards may have been paid ("O").
  static std::string Missing(const Json& before, const Json& after, const std::string& name) {
    if (before == after || (before == "X" && after == "O")) return "";
    if (before.is_string() && after.is_string()) {
      const auto inner = [](const Json& text) { return Json::parse(TextOf(text), nullptr, false); };
      const Json record = inner(before);
      if (!record.is_discarded()) return Missing(record, inner(after), name);
      if (ServerTime::Parse(TextOf(before))) return TextOf(after) >= TextOf(before) ? "" : name + " ";
    }
    if (before.is_number() && after.is_number()) return after >= before ? "" : name + " ";
    if (before.is_boolean() && after.is_boolean()) return after ? "" : name + " ";
    if (!before.is_structured() || after.type() != before.type() || after.size() < before.size()) return name + " ";
    std::string missing;
    for (const auto& [key, value] : before.items()) {
      const Json& other = before.is_array() ? after.at(std::stoul(key)) : after.value(key, Json());
      missing += Missing(value, other, name + "." + key);
    }
    return missing;
  }
};

TEST_P(LeapingClockTest, AMinuteUnderAWrongDateCostsNothing) {
  BuyWhatEnds();
  data.service().SendMail(data.session().InDate(), "gift", {{"spinel", 1}});
  Restart();
  const Json before = Rows();
  ASSERT_GE(before["mail"].size(), 2u);

  Quit();
  device::SetClockBack(-GetParam() * kDay);
  StartInMainScene();
  Wait(60);
  Quit();
  device::SetClockBack(GetParam() * kDay);
  StartByTheClock();
  EXPECT_EQ(Missing(before, Rows(), ""), "");
  EXPECT_TRUE(game.Of<Event>().Event_Package_Pass && game.Of<Store>().ExpBoost_Package);
}

TEST_P(LeapingClockTest, NorDoesItOnAServer) {
  const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe");
  backend::WriteDescription(DescribeGame(false), folder.path / "game.json");
  ServerProcess server(folder.path, {"--game", folder.path / "game.json", "--data", folder.path});
  ChooseService(server.address);
  BuyWhatEnds();
  server.Command({"mail", "--all", "gift", "spinel=1"});
  Restart();
  const Json before = Rows();
  ASSERT_GE(before["mail"].size(), 2u);

  for (const int days : {GetParam(), 0}) {
    Quit();
    server.process->End(SIGTERM);
    setenv("LD_PRELOAD", program.parent_path().append("libset_clock.so").c_str(), 1);
    setenv("CLOCK_DAYS_AHEAD", std::to_string(days).c_str(), 1);
    server.Start();
    unsetenv("LD_PRELOAD");
    EXPECT_EQ(server.process->Output().contains("the clock has leapt"), days != 0);
    StartInMainScene();
    Wait(60);
  }
  const Json after = Rows();
  EXPECT_EQ(Missing(before, after, ""), "");
  EXPECT_TRUE(game.Of<Event>().Event_Package_Pass && game.Of<Store>().ExpBoost_Package);
  for (const auto& [table, column] : {std::pair{"Event_28", "Pass_Free"}, {"Event_Access_3", "AccessReceive"}}) {
    EXPECT_EQ(after.at(table).at(column), before.at(table).at(column)) << "paid by a date that was wrong";
  }
  Kill();
}

INSTANTIATE_TEST_SUITE_P(Days, LeapingClockTest, testing::Values(32, 400, -11 * 365));

// Whether the game ends before the clock is right again.
class WrongClockTest : public SetClockTest, public testing::WithParamInterface<bool> {};

TEST_P(WrongClockTest, LeavesNothingInItsFutureAndPaysNothingAgain) {
  SignIn(PlayerKind::Late);
  Allowance::EntryInit();
  Quit();
  device::SetClockBack(-kCentury);
  SignIn();
  Allowance::EntryInit();
  Frames(2);
  ASSERT_EQ(DataManager::Now().Year(), 2126);
  data.OfflineTime = 0;
  game.Of<Stage>().GD_Enter_Count = 0;
  game.Of<ForgottenSanctuary>().ShopInitTime = DataManager::Get_Init_Monday_12AM_ServerTime();
  game.Of<Passes>().Free_Count[3] = true;
  data.Server_Save();

  if (GetParam()) Quit();
  device::SetClockBack(kCentury);
  if (GetParam()) {
    StartByTheClock();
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

// By how many days a device was ahead, and is set right overnight. Nobody doubts so few.
class ADayAheadTest : public SetClockTest, public testing::WithParamInterface<int> {};

TEST_P(ADayAheadTest, CostsNeitherTheNextDayNorTheNight) {
  device::SetClockBack(-GetParam() * kDay);
  StartInMainScene(PlayerKind::Late);
  Allowance::EntryInit();
  ASSERT_TRUE(DailyBoard().claim());
  game.Of<Stage>().GD_Enter_Count = 0;
  Quit();

  device::SetClockBack(GetParam() * kDay);
  for (const double hours : {1, 18}) {
    clock.Advance(hours * 3600);
    StartByTheClock();
    Allowance::EntryInit();
    const bool next_day = hours > 1;
    EXPECT_EQ(DailyBoard().is_due(), next_day);
    EXPECT_EQ(game.Of<Stage>().GD_Enter_Count > 0, next_day);
    EXPECT_NEAR(data.OfflineTime, next_day ? DataManager::kMostMinutesAway : 60, 2);
    Quit();
  }
}

INSTANTIATE_TEST_SUITE_P(Days, ADayAheadTest, testing::Values(1, 7));

// The player's own clock changes.
class ZoneTest : public GameTest {
 protected:
  ~ZoneTest() override {
    setenv("TZ", "KST-9", 1);
    SetServerClock(std::chrono::hours(9));
  }
};

// How far it is ahead of UTC when he has arrived, or when summer time has begun.
class TravellerTest : public ZoneTest, public testing::WithParamInterface<const char*> {};

TEST_P(TravellerTest, IsPaidForTheFlightAndHisWaitsGoOn) {
  StartInMainScene(PlayerKind::Late);
  StopTheFight();
  data.OfflineTime = 0;
  const auto waits_until = [this] { return game.Of<MercenaryState>().InitTime_용병의뢰.ToUtc(); };
  game.Of<MercenaryState>().InitTime_용병의뢰 = DataManager::Now().AddHours(12.5);
  const Utc end = waits_until();
  setenv("TZ", GetParam(), 1);
  Sleep(11 * 3600);
  EXPECT_NEAR(data.OfflineTime, 660, 1);
  EXPECT_EQ(waits_until(), end);
  Restart();
  EXPECT_EQ(waits_until(), end);
}

// Whether the game is started anew after the change.
class WinterTimeTest : public ZoneTest, public testing::WithParamInterface<bool> {};

TEST_P(WinterTimeTest, RenewsNothingTwice) {
  setenv("TZ", "EDT4", 1);
  SignIn(PlayerKind::Late);
  PassHours(6 * 24 + 1.1);
  ASSERT_EQ(DataManager::Now().Date(), ServerTime(2026, 3, 8)) << "the Sunday of the change";
  Allowance::EntryInit();
  game.Of<Store>().CurrentGold_Count = game.Of<Store>().Mileage_Spinel_Count = game.Of<Passes>().Free_Count[3] = 1;
  game.Of<Stage>().GD_Enter_Count = 1;
  setenv("TZ", "EST5", 1);
  if (GetParam()) Restart();
  const auto counts = [this]() -> std::array<int, 4> {
    return {game.Of<Store>().CurrentGold_Count, game.Of<Store>().Mileage_Spinel_Count, game.Of<Passes>().Free_Count[3],
            game.Of<Stage>().GD_Enter_Count};
  };
  PassHours(24);
  Allowance::EntryInit();
  EXPECT_EQ(DataManager::Now().Hour(), 23);
  EXPECT_EQ(counts(), (std::array{1, 1, 1, 1}));
  PassHours(1);
  Allowance::EntryInit();
  EXPECT_EQ(counts(), (std::array{0, 0, 0, 3}));
}

INSTANTIATE_TEST_SUITE_P(Restarts, WinterTimeTest, testing::Bool());

INSTANTIATE_TEST_SUITE_P(Zones, TravellerTest, testing::Values("PST8", "KDT-10", "NZDT-13"));

class StoredTimesTest : public GameTest {};

// A time that nobody has listed is left alone for a little more than a month.
TEST_F(StoredTimesTest, EachIsPulledBackByItsOwnPeriod) {
  SignIn(PlayerKind::Late);
  data.Is_Complete = false;
  const std::regex time(R"(\d{4}-\d\d-\d\dT[\d:.]+Z)");
  const std::string ahead = DataManager::Now().AddDays(31.5).ToText();
  for (const auto& [id, table] : Table::All()) {
    table->Read(Json::parse(std::regex_replace(table->Write().dump(), time, ahead)));
    PullBackTimes(*table, DataManager::Now());
    const Json row = table->Write();
    for (const auto& [column, value] : row.items()) {
      EXPECT_FALSE(value.dump().contains(ahead))
          << table->Name() << "." << column << " needs its period in the rules of its table";
    }
  }
}

}  // namespace
