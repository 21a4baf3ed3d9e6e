#include "progress/attendance/boards.h"

#include "goods/paid_action.h"
#include "progress/attendance.h"
#include "progress/claims.h"
#include "server/game_clock.h"
#include "shell/game_manager.h"
#include "shell/labels.h"
#include "shell/red_dot.h"
#include "shell/texts_of.h"

namespace {

using enum Reword;

const _Reword_Item kDailyRewards[] = {
    {스피넬, 200'000}, {찢어진비급서, 18'000}, {용병의징표, 3000}, {스피넬, 200'000},
    {영혼석, 300'000}, {황금열쇠, 4},          {스피넬, 200'000},  {재설정권, 9},
    {스피넬, 200'000}, {커버스톤, 220'000},    {유물잔해, 10'000}, {스피넬, 200'000},
    {수련장이용권, 2}, {어빌리티석, 5000},     {스피넬, 200'000},  {암시장이용권, 3},
};
const _Reword_Item kEveryDay[] = {{바친제물, 60}, {마일리지, 4000}};  // besides, unseen

const _Reword_Item kEventRewards[] = {
    {스피넬, 250'000},   {커버스톤, 250'000}, {영혼석, 312'500},  {황금열쇠, 5},          {수련장이용권, 6},
    {커버스톤, 250'000}, {스피넬, 250'000},   {용병의징표, 5000}, {스피넬, 315'000},      {커버스톤, 315'000},
    {영혼석, 375'000},   {어빌리티석, 6500},  {유물잔해, 25'000}, {찢어진비급서, 31'500}, {용병의징표, 5000},
    {어빌리티석, 6500},  {영혼석, 315'000},   {빛나는제련석, 2},  {찢어진비급서, 35'000}, {에테르, 55'000},
};

Attendance& Record() { return Game().Of<Attendance>(); }
bool BeforeToday(engine::ServerTime time) { return time.Date() < Now().Date(); }

void Tell(const _Reword_Item& reward) {
  UI_Material::Show(reward.Count, reward.reword);
  RewardClaimed();
}

bool DailyIsDue() { return BeforeToday(Record().Attendance_CheckTime); }

// A full board stays full for the rest of its last day.
int DailyDays() {
  const int days = Record().Attendance_Day;
  return DailyIsDue() && days >= std::ssize(kDailyRewards) ? 0 : days;
}

bool ClaimDaily() {
  const int day = DailyDays();
  const _Reword_Item& reward = kDailyRewards[day % std::ssize(kDailyRewards)];
  return PaidAction{
      .conditions = {{DailyIsDue(), InfoType::이미보상획득}},
      .log = {"출석보상", {{"출석체크", "출석눌렀음"}}},
      .change =
          [day] {
            Record().Attendance_Day = day + 1;
            Record().Attendance_CheckTime = Now().Date();
          },
      .gain = {reward, kEveryDay[0], kEveryDay[1]},
      .tell = [&] { Tell(reward); },
  }
      .Run();
}

int EventDays() { return Record().Event_Attendance_Day; }
bool EventHasDays() { return EventDays() < Record().Event_Attendance_MaxDay; }
bool EventIsDue() { return EventHasDays() && BeforeToday(Record().Event_Attendance_CheckTime); }

bool ClaimEvent() {
  const int day = EventDays();
  const _Reword_Item& reward = kEventRewards[day % std::ssize(kEventRewards)];
  return PaidAction{
      .conditions = {{EventHasDays(), InfoType::이미보상획득},
                     {EventIsDue(), TextsOf{LocalTableType::이벤트출석}("알림_이미출석체크")}},
      .log = {"출석보상", {{"이벤트출석", day}}},
      .change =
          [day] {
            Record().Event_Attendance_Day = day + 1;
            Record().Event_Attendance_CheckTime = Now().Date();
          },
      .gain = {reward},
      .tell = [&] { Tell(reward); },
  }
      .Run();
}

const Board kDaily{kDailyRewards, DailyDays, DailyIsDue, ClaimDaily};
const Board kEvent{kEventRewards, EventDays, EventIsDue, ClaimEvent};

const DotRule kDots[]{{"출석", DailyIsDue, FollowClaims},
                      {"이벤트출석", EventIsDue, FollowClaims},
                      {"옵션", [] { return DailyIsDue() || EventIsDue(); }, FollowClaims}};

}  // namespace

const Board& DailyBoard() { return kDaily; }
const Board& EventBoard() { return kEvent; }
