#include "events/event.h"
#include "events/minigames/bingo/bingo.h"
#include "events/minigames/bingo/bingo_rules.h"
#include "events/minigames/candy/candy_basket.h"
#include "events/minigames/candy/candy_rules.h"
#include "events/minigames/cookie/cookie_house.h"
#include "events/minigames/cookie/cookie_rules.h"
#include "events/minigames/excavation/digging.h"
#include "events/minigames/excavation/relic_excavation.h"
#include "events/minigames/gate/gate_run.h"
#include "events/minigames/marble/marble_board.h"
#include "events/minigames/marble/marble_rules.h"
#include "events/minigames/rps/rock_paper_scissors.h"
#include "events/minigames/rps/rps_game.h"
#include "events/minigames/slimes/slime_scene.h"
#include "events/minigames/war/battle_view.h"
#include "events/minigames/war/war_game.h"
#include "legibility.h"
#include "modes/dungeons/sanctuary/sanctuary.h"
#include "modes/fixture.h"
#include "player/player_info.h"
#include "player/stats/calculate_manager.h"
#include "server/charts/service_charts.h"
#include "server/game_service.h"
#include "shell/hooks.h"
#include "shell/public_library.h"

namespace {

using namespace engine;
using namespace 승부맞추기;
using Falling = SlimeEvasionManager::아이템종류;

class MinigamesTest : public ModeTest {
 protected:
  void Give(int coins, int dice = 0) {
    if (!IsConnected()) SignIn();
    game.Of<Event>().Event_Coin_Count = coins;
    game.Of<MarbleBoard>().Event_Dice_Count = dice;
  }
  void Visit(std::string_view attraction, int coins = 0, int dice = 0) {
    StartInMainScene();
    StopTheFight();
    Give(coins, dice);
    for (const std::string_view label : {std::string_view("이벤트"), std::string_view("미니게임"), attraction})
      Tap(label);
    Frames(3);
  }
  void Play(const std::string& scene) {
    Tap("입장");
    Arrive(scene);
  }
  void ExpectLegible() { EXPECT_EQ(IllegibleTexts(), std::vector<std::string>()); }
};

// --- Entries and rankings ---

TEST_F(MinigamesTest, AloneOnHisServiceTheFairRestsInThePlayersOwnNight) {
  setenv("TZ", "EST5", 1);
  SignIn();
  EXPECT_EQ(Now().Hour(), 22) << "it is noon in Korea";
  PassHours(6);
  EXPECT_TRUE(kRockPaperScissors.IsClosed());
  EXPECT_EQ(kRockPaperScissors.Hours(), "매일 03:00~06:00에는 이용할 수 없습니다.");
  setenv("TZ", "EDT4", 1);
  PassHours(0.1);
  EXPECT_EQ(Now().Hour(), 5) << "summer time has begun";
  setenv("TZ", "KST-9", 1);
}

TEST_F(MinigamesTest, ARefusedEntryCostsNothingAndKeepsTheScore) {
  Give(100);
  ASSERT_TRUE(kRpsRanking.Post(70));
  CutOff();
  EXPECT_FALSE(EnterRockPaperScissors());
  EXPECT_TRUE(Told(InfoType::네트워크오류));
  RefuseNothing();
  EXPECT_FALSE(EnterMiniGameWar()) << "too dear";
  for (const auto& [second, closed] :
       {std::pair{3 * 3600, false}, {3 * 3600 + 1, true}, {6 * 3600 - 1, true}, {6 * 3600, false}}) {
    game.Of<GameClock>().time.Quiet(Now().Date().AddSeconds(second));
    EXPECT_EQ(kRockPaperScissors.IsClosed(), closed) << second;
    if (closed) EXPECT_FALSE(EnterRockPaperScissors());
  }
  EXPECT_TRUE(EnterRockPaperScissors());
  EXPECT_EQ(EventCoins(), 0);

  RpsGame duel(0);
  duel.Score = 5;
  CutOff();
  EXPECT_FALSE(duel.Finish());
  RefuseNothing();
  RpsGame next(0);
  next.Score = 5;
  EXPECT_TRUE(next.Finish());
  EXPECT_EQ(kRpsRanking.OwnScore(), 80) << "the game that couldn't be posted goes with the next";
}

TEST_F(MinigamesTest, WhatARankingHasNotTakenIsPostedWhenTheServiceAnswers) {
  const auto posted = [this](const GameRanking& ranking) {
    const Json rows = Service().Call(backend::OwnRank(ranking.id)).Rows();
    return rows.empty() ? 0 : rows[0]["score"].get<int>();
  };
  const auto war = [](int score) {
    MiniGame_War_Manager game;
    game.Current_Score = score;
    return game.ServerSave();
  };
  Give(0);
  CutOff();
  RpsGame duel(0);
  duel.Score = 5;
  EXPECT_FALSE(duel.Finish());
  SlimeEvasionManager run(0);
  run.TotalScore = 70;
  EXPECT_EQ(run.Finish(), GameRanking::Posted::Failed);
  EXPECT_EQ(war(300), GameRanking::Posted::Failed);
  EXPECT_EQ(war(200), GameRanking::Posted::NoBest) << "the other one waits";
  kCookieRanking.PostBest(game.Of<CookieHouse>().Event_CookieHouseBreaking_Ranking_Damage, 40);
  RefuseNothing();
  Refuse("postScore");
  ASSERT_TRUE(OpenCandyBasket());
  game.Of<CandyBasket>().CandyBasket_Items.fill({CandyBasket::CandyBasket_RewardType::스피넬, 100});
  EXPECT_TRUE(ClaimCandies({0, 1, 2}));
  GateRun climb;
  climb.Portal_Movement(RightPortal(Now(), climb.course, 1));
  climb.Portal_Movement(-1);

  KillAndRestart();
  PassHours(0.1);
  for (const auto& [ranking, score] : {std::pair{&kRpsRanking, 5},
                                       {&kSlimeRanking, 70},
                                       {&kWarRanking, 300},
                                       {&kCookieRanking, 40},
                                       {&kCandyRanking, 300},
                                       {&kGateRankings[0], 1}}) {
    EXPECT_EQ(posted(*ranking), score) << ranking->id;
  }

  Refuse("postScore");
  war(900);
  Restart(31 * 24);
  Restart(24);
  EXPECT_EQ(posted(kWarRanking), 0) << "that season is over";
}

TEST_F(MinigamesTest, AGameLeftBeforeItsEndHasCostItsEntryAndPostsNothing) {
  Visit("승부 맞추기", 500);
  Play("MiniGameWar");
  WaitUntil([&] { return ShowsPart("자동 선택"); });
  for (Unit_FSM& unit : world.Find<BattleView>()->battle()->units) unit.Damage = unit.Myteam == Team::블루 ? 0 : 2000;
  Tap("레드");
  WaitUntil([&] { return ShowsPart("적중"); }, 60);
  Quit();
  SignIn();
  EXPECT_EQ(EventCoins(), 0);
  EXPECT_EQ(kWarRanking.OwnScore(), 0);

  Give(100);
  ASSERT_TRUE(EnterRockPaperScissors());
  RpsGame duel(50);
  duel.Play(Hand::Rock, Hand::Scissors);
  Quit();
  SignIn();
  EXPECT_EQ(EventCoins(), 0);
  EXPECT_EQ(kRpsRanking.OwnScore(), 0);
  EXPECT_EQ(game.Of<RockPaperScissors>().Event_RockPaperScissors_Count, 0) << "perks are counted since the start";

  Quit();
  Visit("슬라임 피하기", 100);
  Play("SlimeEvasion");
  world.Find<SlimeScene>()->run.TotalScore = 70;
  Quit();
  SignIn();
  EXPECT_EQ(EventCoins(), 0);
  EXPECT_EQ(kSlimeRanking.OwnScore(), 0);
}

TEST_F(MinigamesTest, AShutEntranceSaysWhy) {
  Visit("비밀 관문");
  EXPECT_TRUE(Shows("입장") && Shows("오늘은 아직 아무도 오르지 못했습니다."));
  Refuse("ownRank", 1);
  Tap("20층");
  Wait(0.5);
  EXPECT_FALSE(Shows("오늘은 아직 아무도 오르지 못했습니다.")) << "that isn't known";
  ASSERT_TRUE(kGateRankings[1].Post(15));
  Tap("15층");
  Wait(0.5);
  EXPECT_TRUE(Shows("정복된 코스"));
  game.Of<SecretGate>().ClearTime = Now();
  Frames(1);
  EXPECT_TRUE(Shows("내일 다시 도전"));
  game.Of<GameClock>().time = Now().Date().AddHours(4);
  Frames(1);
  EXPECT_FALSE(Shows("입장"));
  Tap("2시간 0분 후 개방");
  EXPECT_TRUE(Told(InfoType::입장불가));
}

TEST_F(MinigamesTest, ANewMonthMailsThePrizeOnceAndStartsAnew) {
  Give(0);
  RpsGame duel(0);
  duel.Score = 40;
  duel.Finish();
  game.Of<MarbleBoard>().FinishesCount = 9;
  game.Of<CookieHouse>().Event_CookieHouseBreaking_Buffs[0] = 35;
  game.Of<RelicExcavation>().RelicExcavationTreasureGainStatus_List[0].TakeCount = 1;
  Save();
  Restart(31 * 24);
  KillAndRestart();  // what the new month has reset was saved with it
  duel.Finish();
  EXPECT_EQ(kRpsRanking.OwnScore(), 40);
  const Json mail = Service().Call(backend::MailList(backend::MailKind::Ranking)).body["postList"];
  EXPECT_EQ(std::ranges::count_if(mail, [](const Json& letter) { return letter["content"] == "가위바위보 보상"; }), 1);
  EXPECT_EQ(game.Of<MarbleBoard>().FinishesCount, 0);
  EXPECT_EQ(game.Of<CalculateManager>().cookie_Exp, 0);
  EXPECT_EQ(game.Of<RelicExcavation>().RelicExcavationTreasureGainStatus_List[0].TakeCount, 0);
}

TEST_F(MinigamesTest, TheSidePanelsCanBeReadInEnglish) {
  Texts::Get().Select(Texts::Language::English);
  SignIn(PlayerKind::Late);
  for (const auto& [attraction, panel] : {std::pair{&kRockPaperScissors, "혜택"},
                                          {&kRockPaperScissors, "자기소개"},
                                          {&kSlimeEvasion, "혜택"},
                                          {&kCandyBasket, "랭킹"},
                                          {&kCookieHouse, "버프"},
                                          {&kCookieHouse, "시너지"},
                                          {&kRelicExcavation, "보상 보기"}}) {
    SCOPED_TRACE(panel);
    Open(attraction->popup);
    Tap(panel);
    ExpectLegible();
    PopupManager::AllClose_PopUp();
  }
}

// --- Rock-paper-scissors ---

TEST_F(MinigamesTest, HandsScoreAndSaturate) {
  RpsGame duel(500);
  EXPECT_EQ(std::tuple(duel.Score, duel.Life, duel.Times_2, duel.Times_3), std::tuple(2, 3, 15, 6));
  duel.bonusScore = 3;
  EXPECT_EQ(duel.Play(Hand::Scissors, Hand::Paper), Verdict::Win);
  EXPECT_EQ(duel.Play(Hand::Rock, Hand::Rock), Verdict::Draw);
  EXPECT_EQ(duel.Play(Hand::Rock, Hand::Paper), Verdict::Loss);
  EXPECT_EQ(std::pair(duel.Score, duel.Life), std::pair(int64_t{19}, 2));
  for (int i = 0; i < 40; ++i) duel.Play(Hand::Paper, Hand::Rock);
  EXPECT_EQ(duel.Score, std::numeric_limits<int64_t>::max());
}

TEST_F(MinigamesTest, ADuelAgainstARivalEndsInTheRanking) {
  game.Of<GameService>().Connect(backend::Session::Queue::Polled);  // with the charts, among which are the banned words
  SignIn();
  Visit("가위바위보", 100);
  backend::Session& other = OtherPlayer("Mina");
  const std::string row = other.Call(backend::ReadOwnRows("WelcomeFall_2")).Rows()[0]["inDate"];
  other.Call(backend::PostScore(kRpsRanking.id, "WelcomeFall_2", row,
                                {{kRpsRanking.column, 9}, {"RockPaperScissors_Info", "hello"}}));
  Tap("입장");
  Tap("눌러서 시작");
  EXPECT_TRUE(Shows("Mina[1위]") && Shows("hello"));
  Tap("✋");
  WaitForPopup("가위바위보결과", 200);
  Wait(1.5);
  EXPECT_TRUE(Shows(Format("{0}점", *kRpsRanking.OwnScore())));
  EXPECT_TRUE(Shows("랭킹 데이터가 갱신 되었습니다."));

  const Json banned = Service().Call(backend::ChartRows(닉네임필터링UUID(0))).Rows().at(0);
  EXPECT_FALSE(SaveIntroduction("you " + banned["word"].get<std::string>()));
  EXPECT_TRUE(SaveIntroduction(std::string(39, 'a') + "가나"));
  KillAndRestart();
  EXPECT_EQ(game.Of<RockPaperScissors>().Event_RockPaperScissors_Info, std::string(39, 'a') + "가");
}

TEST_F(MinigamesTest, ADuelCountsOnceTheLastLifeIsGone) {
  Visit("가위바위보", 100);
  game.Of<RockPaperScissors>().Event_RockPaperScissors_Count = 50;  // so that he starts with points
  Tap("입장");
  Tap("눌러서 시작");
  WaitUntil([&] { return Shows("목숨 X 0"); }, 200);
  Tap("🚪");
  EXPECT_EQ(TopPopup(), "RaduLand_Info") << "nothing is left to give up";
  EXPECT_GE(kRpsRanking.OwnScore(), 2);
}

TEST_F(MinigamesTest, APaidDuelIsOnlyLeftAfterAQuestion) {
  Visit("가위바위보", 100);
  Tap("입장");
  for (const auto& [answer, then] : {std::pair{"계속하기", "가위바위보"}, {"나가기", "RaduLand_Info"}}) {
    Tap("🚪");
    Tap(answer);
    EXPECT_EQ(TopPopup(), then);
  }
  KillAndRestart();
  EXPECT_EQ(EventCoins(), 0);
}

TEST_F(MinigamesTest, NoTurnIsPlayedBehindTheQuestionWhetherToGiveUp) {
  Visit("가위바위보", 100);
  Tap("입장");
  Tap("눌러서 시작");
  WaitUntil([&] { return Shows("목숨 X 2"); }, 200);
  Tap("🚪");
  Wait(50);
  EXPECT_TRUE(Shows("목숨 X 2"));
  Tap("계속하기");
  WaitUntil([&] { return TopPopup() == "가위바위보결과"; }, 200);
}

// --- Slimes ---

TEST_F(MinigamesTest, NoSlimePassesThroughTheHero) {
  for (const float step : {1 / 60.f, 0.2f}) {
    SlimeEvasionManager run(0);
    run.TotalScore = 1;
    run.items = {{Falling::일반슬라임, 1, 1.73f}, {Falling::황금슬라임, 0, 2.4f}, {Falling::날쌘슬라임, 0, 0.3f}};
    for (float time = 0; time < 0.45f; time += step) run.Step(step, 0);
    EXPECT_TRUE(run.isDeathEvent);
    EXPECT_EQ(run.TotalScore, 14) << "11 and a fifth, rounded up";
  }
}

TEST_F(MinigamesTest, SlimesAreDodgedByThePadsAndGoodsCaught) {
  Visit("슬라임 피하기", 100);
  Play("SlimeEvasion");
  SlimeScene& scene = *world.Find<SlimeScene>();
  world.touch.Press({100, 900});
  Wait(1);
  EXPECT_EQ(scene.hero->X(), -SlimeEvasionManager::kField);
  world.touch.Move({600, 900});
  Wait(0.5);
  world.touch.Release({600, 100});
  Wait(2);
  EXPECT_NEAR(scene.hero->X(), -0.5, 0.2);

  const BigInteger before = Held(Reword::영혼석);
  scene.run.items = {{Falling::영혼석, scene.hero->X(), 1.3f}, {Falling::일반슬라임, scene.hero->X(), 1}};
  WaitForPopup("슬라임피하기결과");
  EXPECT_EQ(Held(Reword::영혼석), before + 350);
  EXPECT_EQ(kSlimeRanking.OwnScore(), 50);
}

// --- The war ---

TEST_F(MinigamesTest, ReductionsComeBeforeTheCritical) {
  Battle battle({{Kind::격투가}, Special::물리공격피해감소}, {{Kind::성기사}, Special::최대체력증가});
  battle.GameStart();
  battle.units[0].전체피해감소 = 10;
  EXPECT_EQ(battle.units[0].Suffers(100, true, 속성::물리), 94);
  EXPECT_EQ(battle.units[0].Suffers(100, false, 속성::마법), 90);
  EXPECT_EQ(battle.units[1].Health, 750);
}

TEST_F(MinigamesTest, EachBlowReachesWhomItShould) {
  // The enemies stand 1, 1.8 and 4.5 away, and never act.
  for (const auto& [kind, struck] :
       {std::pair{Kind::창기사, 1}, {Kind::루크, 1}, {Kind::용기사, 2}, {Kind::마도사, 3}}) {
    Battle battle({{kind}}, {{Kind::격투가, Kind::격투가, Kind::격투가}});
    battle.units[0].state = UnitState::Run;
    for (int i = 0; const float x : {0.f, 1.f, 1.8f, 4.5f}) battle.units[i++].place = {x, 0};
    for (int frame = 0; frame < 30; ++frame) battle.Step(kFrameTime);
    EXPECT_EQ(std::ranges::count_if(battle.units, [](const Unit_FSM& unit) { return unit.Health < unit.HP; }), struck)
        << EnumName(kind);
  }
}

TEST_F(MinigamesTest, HealingRepeatsAndOtherLateSkillsComeOnce) {
  Battle battle({{Kind::루크}, Special::지속체력회복}, {{Kind::루크}, Special::모든유닛공격력증가});
  battle.GameStart();
  battle.units[0].Health = 100;
  battle.units[1].place.x = 100;  // too far to meet
  for (int step = 0; step < 22; ++step) battle.Step(0.5f);
  EXPECT_EQ(battle.units[0].Health, 100 + 3 * 15);
  EXPECT_EQ(battle.units[1].Damage, 44 + 12);
}

TEST_F(MinigamesTest, AWarIsGuessedRightAndThenWrong) {
  Visit("승부 맞추기", 500);
  Play("MiniGameWar");
  int fallen = 0;
  for (const Team doomed : {Team::블루, Team::레드}) {
    WaitUntil([&] { return ShowsPart("자동 선택"); });
    Battle& battle = *world.Find<BattleView>()->battle();
    for (Unit_FSM& unit : battle.units) {
      unit.Damage = unit.Myteam == doomed ? 0 : 2000;
      unit.MoveSpeed = 6;
      fallen += unit.Myteam == doomed;
    }
    Tap("레드");
    WaitUntil([&] { return battle.beaten.has_value(); }, 60);
  }
  WaitForPopup("승부맞추기결과");
  Wait(1.5);
  EXPECT_EQ(kWarRanking.OwnScore(), 100 + fallen);
  EXPECT_TRUE(Shows(Format("획득 점수 : {0}", 100 + fallen)));
  Wait(61);
  EXPECT_EQ(TopPopup(), "승부맞추기결과") << "it stays until he leaves";
}

// --- The gate ---

TEST_F(MinigamesTest, AGateFloorIsClimbedAndTheDaysEntryStaysUsed) {
  Visit("비밀 관문");
  Play("SecretGate");
  PadWalker& hero = *world.Find<PadWalker>();
  const auto go_through = [&](int portal) {
    const float goal = static_cast<float>(portal - 1) * 6;
    world.touch.Press({hero.X() > goal ? 100.f : 600.f, 900});
    WaitUntil([&] { return std::abs(hero.X() - goal) < 1.5f; });
    world.touch.Release({});
    Tap("이동");
    Wait(1.3);
  };
  go_through(RightPortal(Now(), GateCourse::층10, 1));
  go_through((RightPortal(Now(), GateCourse::층10, 2) + 1) % kPortals);
  WaitForPopup("비밀관문결과");
  EXPECT_EQ(kGateRankings[0].OwnScore(), 1);

  Restart(24);
  ASSERT_TRUE(kGateRankings[0].Post(10));
  EXPECT_FALSE(EnterSecretGate(GateCourse::층10)) << "it is cleared";
  ASSERT_TRUE(EnterSecretGate(GateCourse::층15));
  KillAndRestart();
  ASSERT_TRUE(EnterSecretGate(GateCourse::층20)) << "a climb that never ended took the day's entry";
  WaitUntil([this] { return !game.IsChangingScene(); });
  GateRun().Portal_Movement(-1);
  EXPECT_FALSE(EnterSecretGate(GateCourse::층20));
  EXPECT_TRUE(Told(InfoType::입장불가));
}

TEST_F(MinigamesTest, AClimbEndsOnceAndCountsForTheDayOnWhichItEnds) {
  Give(0);
  const auto climb = [](GateRun& run, int floors) {
    for (int i = 0; i < floors; ++i) run.Portal_Movement(RightPortal(Now(), run.course, run.Current_Floor));
  };
  GateRun first, beaten, late;
  climb(first, 12);
  EXPECT_EQ(kGateRankings[0].TopScore(), 10);
  EXPECT_FALSE(HasGateEntry());
  beaten.Portal_Movement(-1);
  climb(beaten, 1);
  EXPECT_EQ(beaten.Passed(), 0);
  EXPECT_TRUE(HasGateEntry()) << "the course was cleared meanwhile";

  climb(late, 4);
  PassDays(1);
  EXPECT_TRUE(HasGateEntry());
  climb(late, 3);
  late.Portal_Movement(-1);
  EXPECT_EQ(kGateRankings[0].TopScore(), 7);
  EXPECT_FALSE(HasGateEntry());
}

// --- The cookie house ---

TEST_F(MinigamesTest, AScoreShowsTheDamageThatItStandsFor) {
  for (const char* damage :
       {"0", "12345", "999999999", "1234567890", "123456789012", "1234567890123", "12345678901230000000"}) {
    EXPECT_EQ(DamageOfCookieScore(GetRankingScore(BigInteger(damage))).str(), damage);
  }
}

TEST_F(MinigamesTest, TheHerosElementCountersOneDayInFour) {
  SignIn();
  // The day of the month, and what each hit gains with fire (all are equal) and with water.
  for (const auto& [day, fire, water] :
       {std::tuple{1, 100, 100}, {2, 100, 120}, {5, 120, 100}, {14, 100, 100}, {16, 100, 120}}) {
    game.Of<GameClock>().time.Quiet(ServerTime(2026, 3, day, 12));
    game.Of<PlayerInfo>().WaterExp.Quiet(0);
    EXPECT_EQ(속성검술증감값_Calc(), fire) << day;
    game.Of<PlayerInfo>().WaterExp.Quiet(1);
    EXPECT_EQ(속성검술증감값_Calc(), water) << day;
  }
}

TEST_F(MinigamesTest, TheCookieHouseIsBatteredAndItsBuffsCount) {
  Visit("과자집", 0, 300);
  const double plain = game.Of<CalculateManager>().경험치획득량_Cal();
  EXPECT_FALSE(RerollCookieBuffs({true, true, true, true, true, true}));
  Tap("버프");
  Tap("재설정");
  EXPECT_EQ(game.Of<MarbleBoard>().Event_Dice_Count, 300) << "he is asked first";
  Tap("확인");
  Wait(1);
  ExpectLegible();
  EXPECT_EQ(game.Of<MarbleBoard>().Event_Dice_Count, 150);

  using enum CookieBuff;
  game.Of<CookieHouse>().Event_CookieHouseBreaking_Buff_Types = {크리스탈, 크리스탈, 경험치,
                                                                 경험치,   유물잔해, 유물잔해};
  game.Of<CookieHouse>().Event_CookieHouseBreaking_Buffs = {2, 1.8f, 39, 40, 0, 0};
  SlotsAfterLoad::Run();
  EXPECT_EQ(game.Of<CalculateManager>().경험치획득량_Cal(), plain + 79);
  EXPECT_EQ(game.Of<CalculateManager>().Get_CoverStone_Two(), 15) << "one of the synergy's slots is only S";

  Tap("×");
  EXPECT_FALSE(Shows("물"));
  PassDays(1);
  EXPECT_TRUE(Shows("물")) << "the new day's element";
  Play("CookieHouseBreaking");
  WaitUntil([&] { return *run().TotalDamage > 0; });
  EndTheTime();
  EXPECT_EQ(TopPopup(), "과자집부수기결과");
  EXPECT_GT(DamageOfCookieScore(*kCookieRanking.OwnScore()), 0);
}

// --- The boards ---

TEST_F(MinigamesTest, ThreeCandiesADayAddUpWithinAWeek) {
  Visit("사탕 바구니");
  using enum CandyBasket::CandyBasket_RewardType;
  game.Of<CandyBasket>().CandyBasket_Items = {{{스피넬, 199}, {스피넬, 200}, {스피넬, 599}}};
  const BigInteger before = Held(Reword::스피넬);
  EXPECT_FALSE(ClaimCandies({0, 0, 1}));
  for (const char* label : {"candy 1", "candy 4", "candy 2", "candy 3", "candy 4", "보상받기"}) Tap(label);
  Tap("확인");
  EXPECT_EQ(Held(Reword::스피넬), before + 72000 + 57600 + 7200);
  EXPECT_EQ(kCandyRanking.OwnScore(), 998);
  EXPECT_FALSE(ClaimCandies({0, 1, 2}) || DrawCandyBasket());

  for (const auto& [days, total] : {std::pair{1, 998 + 300}, {6, 300}}) {
    KillAndRestart(days * 24);
    ASSERT_TRUE(OpenCandyBasket());
    game.Of<CandyBasket>().CandyBasket_Items.fill({스피넬, 100});
    EXPECT_TRUE(ClaimCandies({0, 1, 2}));
    EXPECT_EQ(kCandyRanking.OwnScore(), total);
  }
}

TEST_F(MinigamesTest, ABasketThatRestsSendsHimBackToTheHub) {
  SignIn();
  game.Of<GameClock>().time = Now().Date().AddHours(4);  // on a Monday
  Visit("사탕 바구니");
  EXPECT_EQ(TopPopup(), "RaduLand_Info");
  EXPECT_EQ(PopupManager::Count(), 2);
}

TEST_F(MinigamesTest, TheNextBasketComesWhileHeWaits) {
  Visit("사탕 바구니");
  Tap("보상받기");
  EXPECT_EQ(Notice(), "사탕을 3개 골라 주세요.") << "without a question first";
  for (const char* label : {"candy 1", "candy 2", "candy 3", "보상받기", "확인", "×"}) Tap(label);
  EXPECT_TRUE(Shows("자정에 새 바구니가 옵니다."));
  clock.Advance(12 * 3600);
  WaitUntil([&] { return ShowsPart("3개를 고르세요"); }, 70);
  EXPECT_TRUE(ClaimCandies({0, 1, 2}));
}

TEST_F(MinigamesTest, ALapIsWalkedAndARollCountsOnceThoughTheGameIsKilled) {
  Visit("라두 마블", 0, 800);
  Play("RaduMarble");
  game.Of<MarbleBoard>().MarbleCount = 29;
  Tap("굴리기");
  WaitForPopup("마블완주");
  Tap("확인");
  Tap("굴리기");
  const auto rolled = std::pair(game.Of<MarbleBoard>().MarbleCount, *game.Of<MarbleBoard>().Event_Dice_Count);
  ASSERT_GT(rolled.first, 0);
  Kill();
  SignIn();
  EXPECT_EQ(std::pair(game.Of<MarbleBoard>().MarbleCount, *game.Of<MarbleBoard>().Event_Dice_Count), rolled);
  EXPECT_EQ(game.Of<MarbleBoard>().FinishesCount, 1);
}

TEST_F(MinigamesTest, AHeldButtonGoesOnRolling) {
  Visit("라두 마블", 0, 20'000);
  Play("RaduMarble");
  Tap("굴리기", 15 * 60);
  EXPECT_LE(game.Of<MarbleBoard>().Event_Dice_Count, 20'000 - 2 * 400);
}

TEST_F(MinigamesTest, RollsPayByTheRules) {
  Give(0, 400);
  PrepareMarbleBoard();
  game.Of<MarbleBoard>().MarbleCount = 19;
  EXPECT_TRUE(RollTheDice(3, 3));
  EXPECT_EQ(RollTheDice(4, 3)->path, std::vector({26, 27, 28, 29, 0}));
  EXPECT_EQ(game.Of<MarbleBoard>().Event_Dice_Count, 40) << "doubles are free, and two steps come back";
  EXPECT_EQ(Held(Reword::이벤트재화), 10000);
  EXPECT_FALSE(RollTheDice(1, 1));

  Give(0, 400);
  game.Of<MarbleBoard>().칸별메서드정보[2] = MarbleMethod::앞으로2칸;
  game.Of<MarbleBoard>().칸별메서드정보[4] = MarbleMethod::뒤로1칸;
  EXPECT_EQ(RollTheDice(1, 1)->path, std::vector({1, 2, 3, 4, 3}));
  game.Of<MarbleBoard>().칸별메서드정보[5] = MarbleMethod::앞으로1칸;
  game.Of<MarbleBoard>().칸별메서드정보[6] = MarbleMethod::뒤로1칸;
  EXPECT_EQ(RollTheDice(1, 1)->path, std::vector({4, 5})) << "an endless board is replaced";
}

TEST_F(MinigamesTest, ABingoLineIsClaimedOnce) {
  Visit("빙고", 5 * 1200 + 1000);
  EXPECT_FALSE(선택개방(kBingoCentre) || 선택개방({}) || 라인별보상(6));
  for (const char* cell : {"2", "7", "12", "17", "22"}) {
    Tap(cell);
    Tap("선택 개방");
  }
  const _Reword_Item prize = game.Of<Bingo>().Bingo_rewardList[6];
  const BigInteger before = Held(prize.reword);
  Tap("line 7");
  Tap("line 7");
  EXPECT_EQ(Held(prize.reword), before + prize.Count);
  EXPECT_FALSE(빙고판초기화());

  Kill();
  SignIn();
  EXPECT_EQ(game.Of<Bingo>().Bingo_RewardCheckList[6], 1);
  game.Of<Bingo>().Bingo_ClearList.fill(1);
  game.Of<Bingo>().Bingo_ClearList[kBingoCentre] = 0;
  EXPECT_EQ(랜덤개방()->cell, kBingoCentre);
  EXPECT_FALSE(빙고판초기화()) << "lines wait";
  game.Of<Bingo>().Bingo_RewardCheckList.fill(1);
  EXPECT_TRUE(빙고판초기화());
  EXPECT_FALSE(IsLineComplete(6));
}

TEST_F(MinigamesTest, TreasuresAreDugUpUntilOnlyTheRepeatedRewardIsLeft) {
  Visit("유물 발굴", 3 * 500);
  const Treasure sword = game.Of<RelicExcavation>().RelicExcavationTreasureStatus_List[0];
  for (const int cell : sword.SpaceIndices) {
    for (int tap = 0; tap < 3; ++tap) {
      Tap(Format("cell {0}", cell + 1));
      EXPECT_EQ(ShowsPart("한 번 더"), tap == 0) << "only a covered cell asks for a second tap";
    }
  }
  EXPECT_TRUE(ShowsPart("(획득)"));
  EXPECT_FALSE(LayNewDigBoard());
  Tap("보상 보기");
  ExpectLegible();
  Kill();
  SignIn();
  EXPECT_TRUE(IsDugOut(sword));
  EXPECT_EQ(EventCoins(), 0);

  Give(100'000);
  for (int board = 0; board < 8; ++board) {
    for (int cell = 0; cell < 16; ++cell) {
      if (TreasureUnder(cell)) Dig(cell);
    }
    ASSERT_TRUE(LayNewDigBoard());
  }
  for (const DigReward& row : game.Of<RelicExcavation>().RelicExcavationRewardChart_List) {
    if (row.Space == 3) EXPECT_EQ(TakeCount(row), row.TakeMaxCount > 0 ? row.TakeMaxCount : 2) << row.Index;
  }
}

}  // namespace
