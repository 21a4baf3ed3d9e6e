#include "events/minigames/fixture.h"
#include "events/minigames/war/battle_view.h"
#include "events/minigames/war/war_game.h"

namespace {

using namespace engine;

using namespace 승부맞추기;
using WarTest = MinigameTest;

TEST_F(WarTest, ReductionsComeBeforeTheCritical) {
  Battle battle({{Kind::격투가}, Special::물리공격피해감소}, {{Kind::성기사}, Special::최대체력증가});
  battle.GameStart();
  battle.units[0].전체피해감소 = 10;
  EXPECT_EQ(battle.units[0].Suffers(100, true, 속성::물리), 94);
  EXPECT_EQ(battle.units[0].Suffers(100, false, 속성::마법), 90);
  EXPECT_EQ(battle.units[1].Health, 750);
}

TEST_F(WarTest, EachBlowReachesWhomItShould) {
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

TEST_F(WarTest, HealingRepeatsAndOtherLateSkillsComeOnce) {
  Battle battle({{Kind::루크}, Special::지속체력회복}, {{Kind::루크}, Special::모든유닛공격력증가});
  battle.GameStart();
  battle.units[0].Health = 100;
  battle.units[1].place.x = 100;  // too far to meet
  for (int step = 0; step < 22; ++step) battle.Step(0.5f);
  EXPECT_EQ(battle.units[0].Health, 100 + 3 * 15);
  EXPECT_EQ(battle.units[1].Damage, 44 + 12);
}

TEST_F(WarTest, AWarIsGuessedRightAndThenWrong) {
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

TEST_F(WarTest, TheBestScoreIsPostedLaterUnlessItsSeasonIsOver) {
  const auto war = [](int score) {
    MiniGame_War_Manager game;
    game.Current_Score = score;
    return game.ServerSave();
  };
  ExpectPostedLater(kWarRanking, 300, [&] {
    CutOff();
    EXPECT_EQ(war(300), GameRanking::Posted::Failed);
    EXPECT_EQ(war(200), GameRanking::Posted::NoBest) << "the other one waits";
  });
  Refuse("postScore");
  war(900);
  Restart(31 * 24);
  Restart(24);
  EXPECT_TRUE(Service().Call(backend::OwnRank(kWarRanking.id)).Rows().empty());
}

TEST_F(WarTest, AGameLeftBeforeItsEndHasCostItsEntryAndPostsNothing) {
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
}

}  // namespace
