#include "game_test.h"
#include "growth/armour/armour_piece.h"
#include "growth/armour/armour_state.h"
#include "player/player_info.h"
#include "player/stats/calculate_manager.h"
#include "server/tables/table.h"
#include "shell/public_library.h"

namespace {

using Outcome = ArmorPiece::Outcome;

struct ArmourTest : GameTest {
  const ArmorPiece& shield = ArmorPiece::Of(방어구종류::방패);
  ArmourState& Armour() { return game.Of<ArmourState>(); }
  void PressAndWatch() {
    Tap("강화");
    Wait(3);
  }
};

TEST_F(ArmourTest, TheShieldPassesLevelTenAndAtItsEndOpensTheHelmet) {
  StartInMainScene();
  StopTheFight();
  GameManager::Get_Reword({{Reword::스피넬, 100'000}, {Reword::바친제물, 1}});
  Tap("장비");
  Tap("방어구");
  Tap("레벨 업");
  Tap("+30");
  for (int i = 0; i < 5 && shield.Level() <= 10; ++i) PressAndWatch();
  const int level = shield.Level();
  const BigInteger spinel = Held(Reword::스피넬);
  EXPECT_GT(level, 10);

  KillAndRestart();
  StopTheFight();
  EXPECT_EQ(shield.Level(), level);
  EXPECT_EQ(Held(Reword::스피넬), spinel);
  EXPECT_EQ(Held(Reword::바친제물), 0);
  EXPECT_EQ(game.Of<CalculateManager>().armor_Shield_HP, level);

  shield.Level() = 199;
  GameManager::Get_Reword({{Reword::바친제물, 50}});
  Tap("장비");
  Tap("방어구");
  EXPECT_TRUE(ShowsPart("방패 +200 달성 시 개방"));
  Tap("레벨 업");
  PressAndWatch();
  EXPECT_FALSE(ShowsPart("방패 +200 달성 시 개방"));
}

TEST_F(ArmourTest, APressStopsBeforeAHundredAndAnOfferingKeepsTheStreak) {
  SignIn(PlayerKind::Late);
  shield.Level() = 98;
  Armour().Fail_Count = 18;
  EXPECT_EQ(shield.Upgarde_Armor(30).Run().results, std::vector{AttemptResult::Success});
  Armour().Fail_Count = 4;
  EXPECT_EQ(shield.Upgarde_Armor(1).Run().results, std::vector{AttemptResult::Promotion});
  EXPECT_EQ(Armour().Get_Rate(119), 30);
  EXPECT_TRUE(ArmorPiece::Of(방어구종류::투구Lv2).Upgarde_Armor(1).Run().results.empty());    // full
  EXPECT_TRUE(ArmorPiece::Of(방어구종류::팬던트Lv2).Upgarde_Armor(1).Run().results.empty());  // closed
  CutOff();
  EXPECT_TRUE(shield.Upgarde_Armor(1).Run().results.empty());
  EXPECT_EQ(shield.Level(), 100);
}

TEST_F(ArmourTest, AFailureCostsAStarOnlyBetweenTheSafeOnes) {
  SignIn(PlayerKind::Late);
  const struct {
    int stars, failures, chance, after;
  } rows[]{{10, 0, 50, 10}, {11, 0, 55, 10}, {15, 0, 75, 15}, {16, 0, 70, 15}, {19, 78, 55, 18}, {12, 79, 60, 20}};
  for (const auto& row : rows) {
    shield.Failures() = row.failures;
    do {
      shield.Stars() = row.stars;
      EXPECT_EQ(shield.FailRate(), row.chance);
    } while (shield.Reinforce() == Outcome::Won);
    EXPECT_EQ(shield.Stars(), row.after) << row.stars;
    EXPECT_EQ(shield.Failures(), row.failures + 1);
  }
  EXPECT_FALSE(shield.Reinforce() || shield.SpecialBuy_Reinforce().Run());
}

TEST_F(ArmourTest, ALatePlayerForgesAndTranscendsAPiece) {
  StartInMainScene(PlayerKind::Late);
  StopTheFight();
  game.Of<PlayerInfo>().swordsmanship_Level = kTranscendFromLevel;
  shield.Failures() = 77;
  Tap("장비");
  Tap("방어구");
  Tap("제련");
  Tap("제련하기");
  Tap("확정 제련");
  Tap("확인");
  EXPECT_FLOAT_EQ(game.Of<CalculateManager>().shield_Reinforce_Final_Gold, 7.7f);
  for (int i = 0; i < 20 && shield.Stars() < 20; ++i) Tap("제련");
  Tap("×");
  Tap("초월");
  Tap("초월하기", 70);
  Wait(1);
  const int level = shield.Transcendence();
  EXPECT_NEAR(level, 140, 1);

  KillAndRestart();
  EXPECT_FLOAT_EQ(game.Of<CalculateManager>().shield_Reinforce_Final_Gold, 12);
  EXPECT_EQ(game.Of<CalculateManager>()._방어구초월_무기공격력퍼센트, level + level * (level / 20 * 5) / 100);
}

TEST_F(ArmourTest, StarForceGrowsWithTheSquareOfTheStars) {
  for (const auto& [each, percent] : {std::pair{0, 0}, {5, 156}, {20, 2547}}) {
    for (const ArmorPiece& piece : ArmorPiece::All()) piece.Stars() = each;
    EXPECT_EQ(Armour().StarPos_Reinforce_Damage_Cal(), percent);
  }
}

TEST_F(ArmourTest, TranscendenceIsAlsoReadFromShortKeys) {
  const Table& table = Table::Of("ArmorTranscendence");
  table.Read({{"Levels", R"({"Levels":[{"Lv":3},{"Lv":7}]})"}});
  EXPECT_EQ(ArmorPiece::Of(방어구종류::투구).Transcendence(), 7);
  EXPECT_THROW(table.Read({{"Levels", R"({"Levels":[{"Lv":201}]})"}}), BadValue);
}

}  // namespace
