#include "server/dates.h"

#include "events/event2.h"
#include "game_test.h"
#include "store/store.h"

namespace {

using engine::ServerTime;
using DatesTest = GameTest;

TEST_F(DatesTest, BothSeasonsEndWithWhicheverMonthIsRunning) {
  for (const auto& [now, end] : {std::pair{ServerTime(2026, 3, 2), ServerTime(2026, 4, 1)},
                                 {ServerTime(2026, 3, 31, 23, 59, 59), ServerTime(2026, 4, 1)},
                                 {ServerTime(2026, 12, 1), ServerTime(2027, 1, 1)}}) {
    game.Of<GameClock>().time = now;
    EXPECT_EQ(Store::End_Event_Day(), end);
    EXPECT_EQ(game.Of<Dates>().Of(Dated::SecondSeason).End(), end);
    EXPECT_FALSE(Store::Is_End_Event() || Event2::Is_End_Event());
    EXPECT_TRUE(game.Of<Dates>().Of(Dated::GuildBattle).IsOpen());
    EXPECT_FALSE(game.Of<Dates>().Of(Dated::IAP_Event_ExpBoost).IsOpen());
  }
}

TEST_F(DatesTest, AFixedPeriodIsOpenBetweenItsDatesAndOverOnlyAfterThem) {
  const ServerTime begin(2026, 5, 1), end(2026, 5, 8);
  Period& season = game.Of<Dates>().Of(Dated::Season) = {.begin = begin, .end = end};
  for (const auto& [now, open, over] : {std::tuple{begin, false, false},
                                        {begin.AddSeconds(1), true, false},
                                        {end, false, false},
                                        {end.AddSeconds(1), false, true},
                                        {end.AddMonths(2), false, true}}) {
    game.Of<GameClock>().time = now;
    EXPECT_EQ(season.IsOpen(), open) << now.ToText();
    EXPECT_EQ(Store::Is_End_Event(), over) << now.ToText();
    EXPECT_FALSE(Event2::Is_End_Event());
  }
}

TEST_F(DatesTest, EachWeekOfTheAnniversaryHasItsOwnGiftEveryYear) {
  using enum Dated;
  constexpr std::array kGifts{IAP_Event_Package_2nd_Special_1, IAP_Event_Package_2nd_Special_2,
                              IAP_Event_Package_2nd_Special_3};
  for (const auto& [now, open] : {std::pair{ServerTime(2026, 11, 9, 23), -1},
                                  {ServerTime(2026, 11, 10, 1), 0},
                                  {ServerTime(2027, 11, 23, 23), 1},
                                  {ServerTime(2028, 11, 24, 1), 2},
                                  {ServerTime(2028, 12, 1, 1), -1}}) {
    game.Of<GameClock>().time = now;
    for (int i = 0; i < std::ssize(kGifts); ++i) {
      EXPECT_EQ(game.Of<Dates>().Of(kGifts[i]).IsOpen(), i == open) << now.ToText() << " " << i;
    }
  }
  EXPECT_EQ(game.Of<Dates>().Of(kGifts[2]).End(), ServerTime(2028, 12, 1));
}

}  // namespace
