#include "progress/attendance.h"

#include "progress/attendance/boards.h"
#include "progress/attendance/popularity.h"
#include "progress/fixture.h"
#include "server/time_away.h"
#include "shell/local_data.h"

namespace {

using namespace engine;

class AttendanceTest : public ClaimTest {
 protected:
  // Leaves open what opens by itself.
  void StartGame() {
    SignIn();
    game.Of<LocalData>().Is_Push_First = true;
    game.Of<TimeAway>().unpaid = 0;
    GoTo("MainScene");
    StopTheFight();
  }
  void ClaimBoard(const std::string& name) {
    ASSERT_EQ(TopPopup(), name);
    Tap("출석하기");
    WaitUntil([&] { return TopPopup() != name; }, 2);
  }
  Attendance& Record() { return game.Of<Attendance>(); }
};

TEST_F(AttendanceTest, TheBoardsOpenOnceADay) {
  StartGame();
  const BigInteger before = Held(Reword::스피넬);
  ClaimBoard("이벤트출석");
  EXPECT_EQ(Logged("출석보상"), Json({{"이벤트출석", 0}}));
  ClaimBoard("출석");
  Kill();
  StartGame();
  EXPECT_EQ(TopPopup(), "");
  EXPECT_EQ(Held(Reword::스피넬), before + 450'000);
  EXPECT_EQ(Held(Reword::바친제물), 60);
  EXPECT_EQ(Held(Reword::마일리지), 4000);
  EXPECT_FALSE(HasDot("옵션"));
  Tap("옵션");
  Tap("출석");
  Tap("오늘 출석 완료");
  EXPECT_TRUE(Told(InfoType::이미보상획득));

  // A week away costs no day.
  Kill();
  clock.Advance(7 * 24 * 3600);
  StartGame();
  EXPECT_TRUE(HasDot("옵션"));
  ClaimBoard("이벤트출석");
  CutOff();
  Tap("출석하기");
  EXPECT_EQ(Record().Attendance_Day, 1);
  RefuseNothing();
  ClaimBoard("출석");
  EXPECT_EQ(Held(Reword::찢어진비급서), 18'000);
}

TEST_F(AttendanceTest, TheBoardsGreetHimAlsoTheDayAfterThoughHePlaysOn) {
  SignIn();
  game.Of<LocalData>().Is_Push_First = true;
  for (const int day : {1, 2}) {
    game.InStartFadeAnim("MainScene");  // not by GoTo, which puts the boards away
    WaitUntil([this] { return !game.IsChangingScene(); });
    ClaimBoard("이벤트출석");
    ClaimBoard("출석");
    EXPECT_EQ(Record().Attendance_Day, day);
    clock.Advance(12.5 * 3600);  // from noon
    Wait(61);
  }
}

TEST_F(AttendanceTest, UnclaimedBoardsDoNotComeBackInAStand) {
  StartInMainScene();
  GoTo("MainScene");
  EXPECT_EQ(TopPopup(), "");
}

TEST_F(AttendanceTest, AFullBoardBeginsAnewAtMidnightButTheEventsEnds) {
  SignIn();
  Record().Attendance_Day = 15;
  Record().Event_Attendance_Day = 19;
  game.Of<GameClock>().time = ServerTime(2026, 3, 2, 23, 59);
  ASSERT_TRUE(DailyBoard().claim() && EventBoard().claim());
  EXPECT_EQ(DailyBoard().claimed_days(), 16);
  Open("출석");
  game.Of<GameClock>().time = ServerTime(2026, 3, 3, 0, 1);
  Tap("출석하기");
  EXPECT_EQ(Record().Attendance_Day, 1);
  EXPECT_EQ(Held(Reword::스피넬), 200'000);

  Open("이벤트출석");
  Tap("출석 완료");
  EXPECT_TRUE(Told(InfoType::이미보상획득));
  EXPECT_NE(TopPopup(), "이벤트출석");
  EXPECT_EQ(Held(Reword::에테르), 55'000);

  Open("이벤트출석");
  EXPECT_TRUE(ShowsPart("이벤트 종료: 2026-04-01 00:00"));
  game.Of<GameClock>().time = ServerTime(2026, 4, 1);
  EXPECT_TRUE(ShowsPart("이벤트 종료: 2026-05-01 00:00"));
}

TEST_F(AttendanceTest, LikesDecorateAndMayBeGivenAnewEachMonth) {
  for (const auto& [likes, color] : {std::pair{29, "FFFFFF"}, {30, "FFEDAA"}, {199, "F8C9B0"}, {200, "F8B0E4"}}) {
    EXPECT_EQ(Get_Popularity_TextColor(likes), color);
    EXPECT_EQ(static_cast<bool>(Get_Popularity_Img(likes)), likes >= 30);
  }
  SignIn();
  Record().owner_inDate_List = {"a friend"};
  InitOwnerList();
  EXPECT_EQ(Record().owner_inDate_List.size(), 1);
  game.Of<GameClock>().time = ServerTime(2026, 4, 1, 0, 1);
  InitOwnerList();
  EXPECT_TRUE(Record().owner_inDate_List.empty());
  EXPECT_EQ(Record().Popularity_InitDay, ServerTime(2026, 5, 1));
}

}  // namespace
