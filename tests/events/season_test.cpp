
#include "backend/backend.h"
#include "events/event.h"
#include "events/event2.h"
#include "events/event_missions.h"
#include "events/letter_collection.h"
#include "events/minigames/marble/marble_board.h"
#include "events/mission_adventure.h"
#include "events/play_time.h"
#include "events/season/months.h"
#include "game_test.h"
#include "progress/quest.h"
#include "server/dates.h"
#include "shell/public_library.h"
#include "stand/scripted_game.h"
#include "store/store.h"

namespace {

constexpr double kMonth = 31 * 24;  // hours

class SeasonTest : public GameTest {
 protected:
  void PlayASeason() {
    StartInMainScene();
    StopTheFight();
    game.Of<Quest>().Main_Index = 1;  // before which nothing greets him
    Event& event = game.Of<Event>();
    event.Event_Goods_Count = 700;
    event.Event_Monster_Count = 50;
    event.Event_ExChange_Spinel = 5;
    event.Event_Package_Plus = event.Event_Package_Coustume = event.Event_Package_Arcana_Free = true;
    event.Eventpass_free_List[3] = true;
    event.Event_Package_2nd_Special[2] = true;
    game.Of<Event2>().Event_Goods_Count = 40;
    game.Of<Event2>().Event_Picnic[2] = 1;
    game.Of<EventMissions>().FallenLeafBasket = 9;
    game.Of<MarbleBoard>().FinishesCount = 4;
    game.Of<MarbleBoard>().MarbleCount = 12;
    game.Of<MissionAdventure>().현재단계 = 7;
    game.Of<EventMissions>().CanFinalRewardExchange = true;
    Save();
  }
  void ExpectANewSeason(int month) {
    const Event& event = game.Of<Event>();
    EXPECT_EQ(game.Of<Dates>().month_end->Month(), month + 1);
    EXPECT_LT(event.Event_Monster_Count, 50);
    EXPECT_EQ(event.Event_ExChange_Spinel, 0);
    EXPECT_FALSE(event.Event_Package_Plus);
    EXPECT_FALSE(event.Eventpass_free_List[3]);
    EXPECT_FALSE(event.Event_Package_2nd_Special[2]) << "each anniversary has its gifts";
    EXPECT_EQ(game.Of<Event2>().Event_Picnic[2], 0);
    EXPECT_EQ(game.Of<MarbleBoard>().FinishesCount, 0);
    EXPECT_EQ(game.Of<MissionAdventure>().현재단계, 0);
    EXPECT_FALSE(game.Of<EventMissions>().CanFinalRewardExchange);

    EXPECT_TRUE(event.Event_Package_Coustume && event.Event_Package_Arcana_Free);
    EXPECT_GE(event.Event_Goods_Count, 700);
    EXPECT_GE(game.Of<Event2>().Event_Goods_Count, 40);
    EXPECT_EQ(game.Of<EventMissions>().FallenLeafBasket, 9);
    EXPECT_EQ(game.Of<MarbleBoard>().MarbleCount, 12);
  }
};

TEST_F(SeasonTest, AMonthEndsWhileHePlays) {
  PlayASeason();
  Tap("이벤트");
  EXPECT_TRUE(Shows("2026-04-01 00:00 종료"));
  game.Of<GameClock>().time = engine::ServerTime(2026, 4, 1);
  Frames(2);
  EXPECT_EQ(TopPopup(), "");
  ExpectANewSeason(4);
  WaitUntil([&] { return Shows("4월의 병아리 장터"); });
  PopupManager::AllClose_PopUp();
  Wait(5);
  EXPECT_FALSE(Shows("4월의 병아리 장터")) << "it greets him twice";

  // The service is still in March, and its April brings nothing new.
  game.Of<Event>().Event_ExChange_Ether = 2;
  Restart();
  ExpectANewSeason(4);
  Restart(kMonth);
  EXPECT_EQ(game.Of<Event>().Event_ExChange_Ether, 2);
}

TEST_F(SeasonTest, EachMonthHasAFairOfItsOwn) {
  SignIn();
  std::set<std::string> greetings, tents;
  for (int month = 1; month <= 12; ++month) {
    game.Of<Dates>().month_end = engine::ServerTime(2027, month, 1).AddMonths(1);
    const Json notice = NoticeOfTheMonth().value();
    EXPECT_TRUE(notice.at("title").get<std::string>().starts_with(std::to_string(month) + "월의"));
    EXPECT_EQ(notice.at("postingDate"), engine::ServerTime(2027, month, 1).ToText());
    greetings.insert(notice.at("content"));
    const engine::Picture tent = FairMonth::Now().Dress(kFairTent);
    EXPECT_TRUE(tent.Exists()) << tent.Name();
    tents.insert(tent.Name());
  }
  EXPECT_EQ(greetings.size(), 12);
  EXPECT_EQ(tents.size(), 12);
}

// He buys the pass as the month begins. Then his calendar goes back: with winter time, on a flight, and by four days as
// his clock was ahead.
TEST_F(SeasonTest, LastsUntilItsOwnMonthEnds) {
  StartInMainScene();
  StopTheFight();
  PassHours(29.5 * 24 + 0.5);
  ASSERT_EQ(Now().Date(), engine::ServerTime(2026, 4, 1));
  game.Of<Event>().Event_Package_Pass = true;
  const auto lasts = [&](int month, int day) {
    PassHours(0.1);
    EXPECT_EQ(Now().Month() * 100 + Now().Day(), month * 100 + day);
    EXPECT_EQ(Store::End_Event_Day(), engine::ServerTime(2026, 5, 1));
    return game.Of<Event>().Event_Package_Pass.Get();
  };
  for (const char* zone : {"CST-8", "PST8", "KST-9"}) {
    setenv("TZ", zone, 1);
    EXPECT_TRUE(lasts(zone[0] == 'K' ? 4 : 3, zone[0] == 'K' ? 1 : 31)) << zone;
    Restart();
  }
  clock.SetDate(clock.Now() - std::chrono::days(4));
  OwnService()->TrustDate();
  EXPECT_TRUE(lasts(3, 28));
  PassDays(33);
  EXPECT_TRUE(lasts(4, 30));
  PassDays(1);
  EXPECT_FALSE(game.Of<Event>().Event_Package_Pass) << "its month is over";
}

TEST_F(SeasonTest, MonthsEndWhileTheGameIsOff) {
  PlayASeason();
  Restart(3 * kMonth);
  ExpectANewSeason(6);
  KillAndRestart();
  ExpectANewSeason(6);
}

TEST_F(SeasonTest, WhatWasReachedIsPaidOnceOnTheTracksThatHeOwns) {
  for (const bool owns : {false, true}) {
    if (owns) SwitchPlayer("owner");
    StartInMainScene();
    StopTheFight();
    game.Of<Quest>().Main_Index = 1;  // before which nothing greets him
    Event& event = game.Of<Event>();
    event.이벤트패스리스트 = {{10, "eventdice", 1}, {20, "eventdice", 10}, {99999, "eventdice", 5000}};
    event.Event_Monster_Count = 20;
    event.Event_accrue_Goods = 40;
    event.Event_Goods_Count = 700;
    event.Eventpass_free_List[0] = true;
    PlayTimeRewards& time = game.Of<PlayTimeRewards>();
    time.접속보상차트데이터 = {{0, Reword::이벤트주사위, 100, false},
                               {2, Reword::이벤트주사위, 1000, true},
                               {4, Reword::이벤트주사위, 5000, false}};
    time.접속누적시간 = 120;
    event.Event_Package_Pass = owns;
    time.접속상품구매 = owns;
    game.Of<LetterCollection>().Event_Collection[1] = game.Of<LetterCollection>().Event_CostReduction[1] = 6;

    game.Of<GameClock>().time = NextMonth();
    Frames(2);
    KillAndRestart();
    EXPECT_EQ(game.Of<MarbleBoard>().Event_Dice_Count, owns ? 1121 : 110);
    constexpr int kAFewKills = 5;
    EXPECT_NEAR(game.Of<Event>().Event_Goods_Count, owns ? 740 : 700, kAFewKills);
    EXPECT_NEAR(game.Of<Event>().Event_accrue_Goods, owns ? 0 : 40, kAFewKills);
    EXPECT_EQ(game.Of<PlayTimeRewards>().접속누적시간, 0);
    EXPECT_FALSE(game.Of<PlayTimeRewards>().접속상품구매 || game.Of<Event>().Event_Package_Pass);
    EXPECT_EQ(game.Of<LetterCollection>().Event_Collection[1], 6);
    EXPECT_EQ(game.Of<LetterCollection>().Event_CostReduction[1], 0);
  }
}

TEST_F(SeasonTest, AChangeThatWasNeverSavedIsMadeAgainAndPaysOnce) {
  PlayASeason();
  const auto& first_step = game.Of<PlayTimeRewards>().접속보상차트데이터.at(0);
  const _Reword_Item due{first_step.보상타입, first_step.보상수량};
  const auto held = [&] { return Publiclibrary::재화_현재보유개수(due.reword); };
  Restart();
  const BigInteger before = held();

  Refuse("transaction");
  game.Of<GameClock>().time = engine::ServerTime(2026, 4, 1);
  ASSERT_EQ(held(), before + due.Count);
  KillAndRestart();
  EXPECT_EQ(game.Of<Dates>().month_end->Month(), 4);
  EXPECT_EQ(game.Of<MarbleBoard>().FinishesCount, 4);
  EXPECT_EQ(held(), before);

  KillAndRestart(kMonth);
  KillAndRestart();
  ExpectANewSeason(4);
  EXPECT_EQ(held(), before + due.Count);
}

TEST_F(SeasonTest, NothingRenewsAfterAFixedEnd) {
  PlayASeason();
  game.Of<Dates>().Of(Dated::Season).end = engine::ServerTime(2026, 3, 20);
  game.Of<GameClock>().time = engine::ServerTime(2026, 4, 2);
  EXPECT_EQ(game.Of<Event>().Event_ExChange_Spinel, 5);
}

TEST(ScriptedSeason, HeBuysUpToACapInEachMonth) {
  ScriptedGame player({}, ScriptedGame::Pace::NeverStops);
  player.knows_the_game = true;
  player.GoTo("MainScene");  // with the interface, which brings the scene's hooks
  Event& event = player.game.Of<Event>();
  for (const int month : {3, 4}) {
    event.Event_Goods_Count = 9000;
    player.PlayUntil(player.Played() + 3);
    EXPECT_EQ(player.game.Of<Dates>().month_end->Month(), month + 1);
    EXPECT_EQ(event.Event_ExChange_Spinel, 5);
    player.PassHours(kMonth);
    EXPECT_EQ(event.Event_ExChange_Spinel, 0);
  }
}

}  // namespace
