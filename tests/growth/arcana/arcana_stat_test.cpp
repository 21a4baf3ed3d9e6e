#include "growth/arcana/arcana_stat.h"

#include "engine/base/enum_name.h"
#include "growth/arcana/arcana_cards.h"
#include "growth/arcana/fixture.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/challenges/ladder_fixture.h"
#include "player/stats/calculate_manager.h"

using namespace engine;
using namespace 아르카나;
using enum 카드이름;

namespace {

struct CardFight : StandingFight {
  // Fully awakened.
  void Equip(카드이름 name) {
    const HeldCard card{name};
    game.Of<Arcana>().Card_Count[card.Info().Index()] = card.최대누적보유수량();
    game.Of<Arcana>().SelectCard = name;
  }
  ArcanaStat& stat() { return *Hero().arcanaStat; }
  // Lets the time to the card's coming fly, and waits until its figure has just acted.
  void UntilItActs() {
    world.SetTimeScale(20);
    WaitUntil([&] { return stat().아르카나쿨타임대기시간(); });
    world.SetTimeScale(1);
    Wait(1.15);
  }
  void UntilItHasLeft() {
    world.SetTimeScale(10);
    WaitUntil([&] { return !stat().아르카나쿨타임대기시간(); });
    world.SetTimeScale(1);
  }
  // In whole percent of the maximum.
  int BossLost() { return static_cast<int>((Boss::kHealth - *boss().Health) * 100 / Boss::kHealth); }
  std::array<int, 6> Modifiers() {
    const ArcanaStat& s = stat();
    return {s.공격력효율증가, s.치명타피해량효율증가, s.적의받는모든피해증가,
            s.적의공격력감소, s.회피율증가,           s.피해무효버프};
  }
};

TEST_F(CardFight, BuffsStayOrEndWithTheFigure) {
  // Attack, critical damage, what the enemy takes more and deals less, evasion, immunity.
  const struct {
    카드이름 card;
    std::array<int, 6> meanwhile, afterwards;
  } rows[]{{나그네, {70}, {70}},      {은둔자, {0, 140, 0, 0, 50}, {0, 140, 0, 0, 50}},
           {절제, {0, 75}, {0, 75}},  {교황, {0, 0, 550}, {}},
           {힘, {350, 0, 0, 95}, {}}, {여자교황, {0, 0, 0, 0, 0, 1}, {}}};
  for (const auto& row : rows) {
    Equip(row.card);
    Begin();
    UntilItActs();
    EXPECT_EQ(Modifiers(), row.meanwhile) << EnumName(row.card);
    UntilItHasLeft();
    EXPECT_EQ(Modifiers(), row.afterwards) << EnumName(row.card);
  }
  EXPECT_EQ(stat().적의현재공격력감소, 40);
  UntilItActs();
  EXPECT_EQ(stat().적의현재공격력감소, 16);
}

TEST_F(CardFight, HitsAreSharesOfWhatWasGatheredOrOfTheHealth) {
  // The hero has dealt 1 % of the boss's health meanwhile, his mercenary 2 %, and he has 40 % of his own left.
  const struct {
    카드이름 card;
    std::set<int> lost;
    int hero_left = 400;
  } rows[]{{마술사, {8}},           {연인, {9}}, {전차, {13}}, {정의, {14}}, {운명의굴레, {59, 60}}, {황제, {25, 10}},
           {매달린남자, {25}, 330}, {죽음, {22}}};
  for (const auto& row : rows) {
    Equip(row.card);
    Begin();
    Hero().Health = 400;
    UntilItActs();
    boss().데미지축적함수(Boss::kHealth / 100, 피해량측정기::데미지타입::모험가);
    boss().데미지축적함수(Boss::kHealth / 50, 피해량측정기::데미지타입::용병);
    UntilItHasLeft();
    EXPECT_TRUE(row.lost.contains(BossLost())) << EnumName(row.card) << ": " << BossLost();
    EXPECT_EQ(Hero().Health, row.hero_left) << EnumName(row.card);
  }
}

TEST_F(CardFight, EveryCardOutlivesItsMonsterAndTheRun) {
  for (const 아르카나카드정보& card : 아르카나카드정보::All()) {
    Equip(card.이름);
    Begin();
    UntilItActs();
    boss().Health = 0;
    if (Boss* fallen = world.Find<Boss>()) fallen->object().Destroy();
    UntilItHasLeft();
    EXPECT_FALSE(stat().피해무효버프);
  }
  world.SetTimeScale(30);
  for (int frame = 0; frame < 60; ++frame) {
    Frames(1);
    ASSERT_FALSE(stat().아르카나쿨타임대기시간());  // the run is over
  }
}

TEST_F(CardFight, TheCardComesByItsPeriodAlsoAfterAFigureHasVanished) {
  Equip(교황);
  Begin();
  Wait(5.8);
  EXPECT_FALSE(stat().아르카나쿨타임대기시간());
  Wait(1.5);
  EXPECT_EQ(stat().적의받는모든피해증가, 550);
  world.FindName("arcana")->Destroy();
  Frames(1);
  EXPECT_EQ(stat().적의받는모든피해증가, 0);
  Wait(6.2);
  EXPECT_TRUE(stat().아르카나쿨타임대기시간());
}

TEST_F(CardFight, ThePassiveCountsOutsideTheMainStage) {
  stats.stat_Damage = 1'000'000;
  const auto damage = [&] {
    SeedChance(1);
    return Hero().Base_Damage(100);
  };
  const BigInteger plain = damage();
  Equip(황제);
  stats.tarotStar_보유효과_최종가하는피해량 = 40;
  EXPECT_EQ(damage(), plain);
  Begin();
  EXPECT_FLOAT_EQ(stat().Get_아르카나패시브_가하는피해량(), 250 * 2.1f * 1.3f);
  EXPECT_GT(damage(), plain * 7);

  Equip(황후);
  Begin();
  UntilItActs();
  const ArcanaStat& gifts = stat();
  EXPECT_TRUE(gifts.가하는피해량증가 == 300 || gifts.공격력효율증가 + gifts.치명타피해량효율증가 == 120);
}

TEST_F(CardFight, InTheTowerItsElementCounts) {
  TestTowerMonster_Struct& floor = game.Of<ChallengeStage>().TestTowerMonsters.at(0);
  floor.Element_Shame = 100;
  floor.MainType = 2;  // intellect
  Equip(나그네);
  floor.Element = 1;  // water
  Enter("TestTower");
  Frames(2);
  EXPECT_NEAR(stat().Get_아르카나패시브_가하는피해량(), 50 + 148.75, 0.01);
  floor.Element = 2;  // earth
  Enter("TestTower");
  Frames(2);
  EXPECT_NEAR(stat().상성관계도_적에게받는피해량증가, 10, 0.01);
}

using CardInTheCave = LadderTest;

TEST_F(CardInTheCave, ComesByItsPeriodAfterARestartAndRaisesTheDamage) {
  StartInMainScene();
  game.Of<Arcana>().Card_Count[아르카나카드정보::Of(나그네).Index()] = 750;
  game.Of<PlayerInfo>().swordsmanship_Level = 20'000;
  Frames(2);
  for (const char* label : {"동행", "아르카나", "내 카드", "나그네", "장착", "×"}) Tap(label);
  KillAndRestart();
  game.Of<CalculateManager>().stat_Damage = 1'000'000;
  Spar(kChallengeCave);
  const auto damage = [&] {
    SeedChance(1);
    return hero().Base_Damage(100).convert_to<double>();
  };
  const double before = damage();
  WaitUntil([&] { return hero().arcanaStat->공격력효율증가 > 0; }, 9);
  EXPECT_NEAR(damage() / before, 1.7, 0.001);
}

}  // namespace
