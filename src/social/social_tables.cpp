#include "progress/attendance.h"
#include "server/game_clock.h"
#include "server/tables/daily.h"
#include "server/tables/table.h"

namespace {

const TableRules kAttendanceRules{"Attendance", {.open = {"Popularity", "Popularity_CheckDay"}}};
const TableOf<Attendance> kLikes({"Attendance", 1}, [](TableOf<Attendance>& table) {
  const auto init_day_of_empty_list = [](Attendance& likes) { likes.Popularity_InitDay = NextMonth(); };
  table.Column<DayEnd>("Popularity_CheckDay", &Attendance::Popularity_CheckDay, TwoDaysAgo)
      .Column("Popularity_InitDay", &Attendance::Popularity_InitDay, TwoDaysAgo)
      .Column<JsonText>("Popularity_owner_inDate_List", &Attendance::owner_inDate_List)
      .Created([=](Attendance& likes) {
        likes.Popularity = 0;
        init_day_of_empty_list(likes);
      })
      .AfterRead([=](Attendance& likes, const Json& row) {
        if (!row.contains("Popularity_owner_inDate_List")) init_day_of_empty_list(likes);
        // Other players write this column, so it is read but never saved.
        likes.Popularity = 0;
        ReadMember(row, "Popularity", likes.Popularity);
      });
});

}  // namespace
