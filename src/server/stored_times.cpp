#include "server/stored_times.h"

#include "server/data_manager.h"
#include "server/tables/table.h"

using engine::ServerTime;

namespace {

using enum TableList;

// How many days ahead a column's times may lie, and to how many one beyond that is pulled back.
struct Reach {
  double most, back_to;
};
constexpr Reach kDay{1, 1}, kWeek{7, 7}, kMonth{31, 31};
constexpr Reach kPast{1, 0};  // when something was done
// Nothing in the game waits longer than a month, so a column that isn't listed below is safe, only later mended.
constexpr Reach kAnyOther{32, 1};

struct Times {
  TableList table;
  std::string_view name;  // of a column, or of a member within one; empty: all of the table
  Reach reach;
};
constexpr Times kTimes[] = {
    {Ability, "BlackMarket_InitTime", kDay},
    {AdventureGuide, "", kPast},
    {AllRade, "Enter_InitTime", kDay},
    {AllRade, "Game_InitDate", {8, 7}},  // its week begins some hours after midnight
    {Attendance, "Check_Time_Renewal", kPast},
    {Attendance, "Popularity_CheckDay", kDay},
    {Attendance, "Popularity_InitDay", kMonth},
    {CandyBasket_1, "CandyBasket_InitTime", kDay},
    {ChallengeStage, "GuildWar_InitTime", kDay},
    {Contents, "Guild_ET_InitTime", kDay},
    {Contents, "Guild_Rejoin_Time", kDay},
    {Event_28, "JuneGift", kDay},
    {Event_28, "SantasGift", kDay},
    {Event_Attendance_3, "Check_Time", kPast},
    {Event_Collections_7, "InitTime", kDay},
    {FastGrowth, "", kPast},
    {FixedProduct, "ExpBoost_StartTime", kPast},
    {ForgottenSanctuary, "InitTime", kDay},
    {ForgottenSanctuary, "ShopInitTime", kWeek},
    {GuildBattle, "InitTime", kDay},
    {Guild_Mission, "EveryDay_First_Online_Time", kDay},
    {MineDevelop, "Mineral", {2, 2}},
    {PVE, "Init_Time", kDay},
    {Pass, "", kDay},
    {SecretGate, "SecretGate_ClearTime", kPast},
    {SoldierRequest, "InitTime", kDay},
    {SoldierRequest, "ProceedingRequest", {1.5, 1.5}},
    {SpiritForest, "Daily_Stamina_Recharge_InitTime", kDay},
    {SpiritForest, "Weekly_Stamina_Recharge_InitTime", kWeek},
    {Stage, "Init_DateTime", kDay},
    {Store, "DailyItem", kDay},
    {Store, "Mileage_Package", kWeek},
    {Store, "Mysterious_Ex", kDay},
    {Store, "Weekend_Package", kMonth},
    {Store, "Weekly_Package", kWeek},
    {TrainingCenter, "Init_DateTime", kDay},
    {TrainingCenter, "MaxKill_Time", kWeek},
    {UnknownMen, "InitTime", kDay},
    {WelcomeFall_2, "MissionsResetTime", kDay},
    {WisdomCave, "Init_DateTime_New_7", kDay},
};

// `before` is the column's text up to the time, which ends with a member's name where the time is one.
Reach ReachOf(TableList table, std::string_view column, std::string_view before) {
  before = before.substr(0, before.find_last_not_of("\\\":") + 1);
  const std::string_view member = before.substr(before.rfind('"') + 1);
  for (const Times& times : kTimes) {
    if (times.table != table) continue;
    if (times.name.empty() || times.name == column || times.name == member) return times.reach;
  }
  return kAnyOther;
}

// Times stand at any depth, also within JSON that is stored as a text, so they are found by their form.
Json WithTimesPulledBack(const Json& value, TableList table, std::string_view column) {
  constexpr size_t kLength = std::string_view("2026-12-26T05:03:26.120Z").size();
  constexpr double kSlack = 1.0 / 24;  // servers' clocks differ a little
  const ServerTime now = DataManager::Now();
  std::string text = value.dump();
  bool changed = false;
  for (size_t end = text.find('Z', kLength - 1); end != std::string::npos; end = text.find('Z', end + 1)) {
    const size_t begin = end + 1 - kLength;
    const auto time = ServerTime::Parse(std::string_view(text).substr(begin, kLength));
    const Reach reach = ReachOf(table, column, std::string_view(text).substr(0, begin));
    if (!time || *time <= now.AddDays(reach.most + kSlack)) continue;
    text.replace(begin, kLength, now.AddDays(reach.back_to).ToText());
    changed = true;
  }
  return changed ? Json::parse(text) : value;
}

// A month is stored like 202603.
Json WithMonthPulledBack(const Json& value) {
  const auto month = [](ServerTime time) { return time.Year() * 100 + time.Month(); };
  return value > month(DataManager::Now().AddMonths(1)) ? Json(month(DataManager::Now())) : value;
}

}  // namespace

void PullBackTimes(TableList table) {
  for (const Table::Column& column : Table::Of(table).Columns()) {
    const Json value = column.write();
    const Json sound = column.name.ends_with("Month") && value.is_number()
                           ? WithMonthPulledBack(value)
                           : WithTimesPulledBack(value, table, column.name);
    if (sound == value) continue;
    column.absent();
    column.read(sound);
  }
}
