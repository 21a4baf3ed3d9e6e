#include "progress/attendance.h"
#include "server/tables/daily.h"
#include "server/tables/table.h"

namespace {

const TableRules kAttendanceRules{"Attendance", {.order = 603}};
const TableOf<Attendance> kAttendance({"Attendance", 0}, [](TableOf<Attendance>& table) {
  table.Column("Day_Renewal", &Attendance::Attendance_Day)
      .Within(0, 16)
      .Column<LastDay>("Check_Time_Renewal", &Attendance::Attendance_CheckTime, TwoDaysAgo)
      .Column("HotTime", [](Attendance&) -> HotTime_Type& { return Game().HotTime_type; }, HotTime_Type::스피넬);
});

const TableRules kEventAttendance3Rules{"Event_Attendance_3", {.order = 801, .after = {"Event_28"}}};
const TableOf<Attendance> kEventAttendance("Event_Attendance_3", [](TableOf<Attendance>& table) {
  table.Column("Day", &Attendance::Event_Attendance_Day)
      .Within(0, 20)
      .Column<LastDay>("Check_Time", &Attendance::Event_Attendance_CheckTime, TwoDaysAgo);
});

}  // namespace
