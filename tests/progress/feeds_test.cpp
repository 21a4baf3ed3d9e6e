#include "events/event_missions.h"
#include "game_test.h"
#include "growth/relics/statues/statue_state.h"
#include "modes/mine/mine_state.h"
#include "progress/achievements/achievement_rules.h"
#include "progress/hearthmark_quest.h"
#include "progress/mission.h"
#include "shell/deeds.h"

namespace {

using enum AchievementType;
using Feeds = GameTest;

TEST_F(Feeds, AchievementsKnowTheirCapsAndGuards) {
  SignIn();
  // The count after thirty times, unclaimed and claimed.
  for (const auto& [type, deed, unclaimed, claimed] : {std::tuple{정보수집가, Deed::BossPatternsRead, 1, 0},
                                                       {광산전문가, Deed::MiningBegun, 25, 0},
                                                       {스피넬의기적, Deed::SpinelJackpot, 30, 0},
                                                       {클리너, Deed::IconsUnfolded, 1, 1},
                                                       {어빌리티갑부, Deed::AbilityStonesSoldOut, 30, 30}}) {
    for (const bool clear : {false, true}) {
      game.Of<Mission>().Of(type) = {.IsClear = clear};
      for (int i = 0; i < 30; ++i) Tell(deed, MineState::kMiningLevels);
      EXPECT_EQ(game.Of<Mission>().Of(type).Count, clear ? claimed : unclaimed) << engine::EnumName(type);
    }
  }
}

TEST_F(Feeds, StatuesCountFromTheirSteps) {
  for (size_t i = 0; const int step : {11, 12, 24, 36}) game.Of<StatueState>().Statue[i++] = step;
  EXPECT_EQ(Current_Count(조각사), 3);
  EXPECT_EQ(Current_Count(조각전문가), 2);
  EXPECT_EQ(Current_Count(조각의달인), 1);
}

TEST_F(Feeds, TheGuideCountsOnOpenDaysUpToItsTargets) {
  SignIn();
  HearthmarkQuest& guide = game.Of<HearthmarkQuest>();
  const std::vector<int>& counters = guide.AdventureGuide_ActiveTypeQuests;
  for (size_t counter = 0; const int quest : {0, 1, 2, 5, 9, 10, 18, 21, 26, 30, 33, 34, 38, 48, 53, 54, 55}) {
    EXPECT_EQ(guide.AdventureGuide_QuestIndexToActiveIndex(quest), counter++);
  }
  guide.AdventureGuide_ActiveTypeQuest_Set(9, 1);  // of the second day
  game.Of<GameClock>().time = NextMidnight();
  EXPECT_EQ(counters[4], 0);
  Refuse();
  guide.AdventureGuide_ActiveTypeQuest_Set(9, 1);
  EXPECT_EQ(counters[4], 1) << "what he has done counts, whatever the service says to it";
  guide.AdventureGuide_ActiveTypeQuest_Set(9, 1000);
  EXPECT_EQ(counters[4], guide.AdventureGuide_QuestDatas[9].QuestCondition);
}

TEST_F(Feeds, EventMissionsOutlastARestartButNotMidnight) {
  SignIn();
  CountForEventMissions(EventMissionKind::수련장, 2);
  CountForEventMissions(EventMissionKind::도전동굴);
  game.Of<EventMissions>().ClearedEventMissions[3] = true;
  Save();

  Restart();
  const EventMissions& missions = game.Of<EventMissions>();
  CountForEventMissions(EventMissionKind::수련장);
  EXPECT_EQ(missions.ClearedEventMissionsCount[3], 3);
  EXPECT_TRUE(missions.ClearedEventMissions[3]);

  game.Of<GameClock>().time = Now().AddDays(1);
  CountForEventMissions(EventMissionKind::수련장);
  EXPECT_EQ(missions.ClearedEventMissionsCount[3], 1);
  EXPECT_FALSE(missions.ClearedEventMissions[3]);
}

// Nobody could finish one that no deed feeds.
TEST_F(Feeds, EveryMissionAndCountedGuideQuestHasItsDeed) {
  SignIn();
  game.Of<HearthmarkQuest>().AdventureGuide_StartDate = Now().AddDays(-7);
  const auto tell_all = [] {
    for (size_t deed = 0; deed < engine::EnumNames<Deed>().size(); ++deed) {
      for (const int number : {1, 99}) Tell(static_cast<Deed>(deed), number);
    }
  };
  MissionAdventure& adventure = game.Of<MissionAdventure>();
  for (int mission = 1; mission < std::to_underlying(EventMissionKind::접속시간달성하기); ++mission) {
    adventure.미션어드벤처_데이터차트리스트 = {{.Mission = {static_cast<EventMissionKind>(mission)}}};
    adventure.MissionAdvanture_CurrentCount = {};
    tell_all();
    EXPECT_GT(adventure.MissionAdvanture_CurrentCount[0], 0)
        << engine::EnumName(static_cast<EventMissionKind>(mission));
  }
  for (const Missions& mission : game.Of<Mission>().mission_) EXPECT_GT(mission.Current_progress, 0);
  for (const int counter : game.Of<HearthmarkQuest>().AdventureGuide_ActiveTypeQuests) EXPECT_GT(counter, 0);
}

}  // namespace
