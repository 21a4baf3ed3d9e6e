#include "progress/guides/guides.h"

#include "battle/stage/stage.h"
#include "growth/pets/pet_state.h"
#include "legibility.h"
#include "player/player_info.h"
#include "progress/fixture.h"
#include "server/game_service.h"

namespace {

using namespace engine;

class GuideTest : public ClaimTest {
 protected:
  void BeginAt(int level) {
    Begin();
    game.Of<PlayerInfo>().swordsmanship_Level = level;
  }
};

TEST_F(GuideTest, TheAdventureGuideOpensDayByDay) {
  Begin();
  EXPECT_TRUE(HasDot("GrowthQuest_Icon"));
  Tap("모험길라잡이");
  game.Of<Stage>().current_Stage = 150;
  EXPECT_FALSE(HasDot("GrowthQuest_Icon")) << "stage 150 is a quest of the second day";
  Tap("2일차");
  EXPECT_EQ(Notice(), "잠겨 있습니다. 모험 2일째에 열립니다.");
  EXPECT_FALSE(GuideQuest{8}.Claim());

  const BigInteger before = Held(Reword::스피넬);
  Guides().AdventureGuide_ActiveTypeQuest_Set(0, 1);
  EXPECT_TRUE(HasDot("GrowthQuest_Icon"));
  Tap(*RowOf("주화 상자 열기").button);
  EXPECT_EQ(Logged("모험길라잡이"), Json({{"인덱스", 0}, {"스피넬", "10000"}}));
  EXPECT_FALSE(HasDot("GrowthQuest_Icon"));

  PassHours(13);
  Tap("2일차");
  Tap(*RowOf("스테이지 150").button);
  ComeBack();
  EXPECT_TRUE(GuideQuest{8}.IsClaimed());
  EXPECT_FALSE(GuideQuest{0}.Claim());
  EXPECT_EQ(Held(Reword::스피넬), before + 10'000);
}

TEST_F(GuideTest, WhoPlaysAloneNeedsNobodyToLike) {
  constexpr GuideQuest kLike{48};
  Begin();
  EXPECT_FALSE(kLike.Waits()) << "its day hasn't come";
  PassHours(6 * 24);
  Kill();
  StartInMainScene();
  EXPECT_TRUE(kLike.Waits());
}

TEST_F(GuideTest, EveryQuestIsCountedOrReadAndLegible) {
  Texts::Get().Select(Texts::Language::English);
  SignIn();
  Guides().AdventureGuide_StartDate = Now().AddDays(-6);
  game.Of<PlayerInfo>().Strong_Sword = game.Of<PlayerInfo>().Basic_Sword_Speed = Special_SwordLevel::일장;
  game.Of<PetState>().Radu.Pet_Count = 200;
  Guides().AdventureGuide_ActiveTypeQuest_Set(33, 1);
  std::vector<int> waiting;
  for (int index = 0; index < std::ssize(Guides().AdventureGuide_QuestDatas); ++index) {
    EXPECT_STRNE(GuideQuest{index}.Picture(), "🧭") << index << " has no row of readings";
    if (GuideQuest{index}.Waits()) waiting.push_back(index);
  }
  EXPECT_EQ(waiting, (std::vector{4, 15, 17, 33}));

  Tabs& days = *Open("모험길라잡이").GetBelow<Tabs>();
  for (int day = 0; day < kGuideDays; ++day) {
    days.Select(day);
    world.Find<List<GoalRow>>()->SetPlace(1);  // the sweep sees the upper rows
    Frames(1);
    EXPECT_EQ(IllegibleTexts(), std::vector<std::string>());
  }
}

TEST_F(GuideTest, SpeaksTheLanguageOfWhoReadsIt) {
  SignIn();
  Texts::Get().Select(Texts::Language::English);
  Open("모험길라잡이");
  EXPECT_EQ(RowOf("New Techniques").about->Get(), "Learn 5 techniques.");
}

TEST_F(GuideTest, AFinishedGuideNamesTheNext) {
  Begin();
  Guides().AdventureGuide_QuestClearDatas.flip();
  Guides().AdventureGuide_QuestClearDatas[0] = false;
  Guides().AdventureGuide_ActiveTypeQuest_Set(0, 1);
  Tap("모험길라잡이");
  Tap("보상 받기");
  EXPECT_TRUE(Shows("Lv.20001 이상 성장 가속 퀘스트 활성화"));
  Tap("확인");

  game.Of<PlayerInfo>().swordsmanship_Level = 20'001;
  Open("모험길라잡이");
  Tap("이동");
  Frames(1);
  EXPECT_EQ(TopPopup(), "성장가속퀘스트");
  EXPECT_EQ(PopupManager::Count(), 1);
}

TEST_F(GuideTest, FiveClaimsBeginTheNextRound) {
  BeginAt(20'001);
  for (int slot = 0; slot < 5; ++slot) Guides().FastGrowth_Quest_Set(slot, 10'000, true);
  const int64_t wind = game.Of<PlayerInfo>().WindExp;
  const BigInteger spinel = Held(Reword::스피넬);
  Tap("성장가속퀘스트");
  EXPECT_TRUE(Shows("제 0 / 99 차 퀘스트"));
  for (int claims = 0; claims < 5; ++claims) Tap("보상 받기");
  EXPECT_TRUE(Shows("제 1 / 99 차 퀘스트"));
  EXPECT_FALSE(HasDot("GrowthQuest_Icon"));

  ComeBack();
  EXPECT_EQ(game.Of<PlayerInfo>().WindExp, wind + 2'000'000);
  EXPECT_EQ(Held(Reword::스피넬), spinel + 60'000);
  EXPECT_GT(game.Of<PlayerInfo>().swordsmanship_Level, 20'001);
  EXPECT_EQ(GrowthQuest{0}.Reward().reword, Reword::커버스톤);

  Begin();
  Guides().FastGrowth_QuestProgressRound = 99;
  Guides().FastGrowth_Quest_Set(0, 1, true);
  EXPECT_FALSE(GrowthQuest{0}.Claim());
  Tap("성장가속퀘스트");
  EXPECT_TRUE(Shows("Lv.70001 이상 모험 지원 출석판 활성화"));
}

TEST_F(GuideTest, TheSupportBoardKeepsMissedDaysAndEndsTheGuides) {
  BeginAt(70'001);
  PassDays(7);
  Tap("모험지원출석판");
  Tap("모두 받기");
  EXPECT_EQ(Logged("모험지원출석판").size(), 8);
  EXPECT_EQ(Held(Reword::크리스탈), 1'500'000);
  EXPECT_EQ(Held(Reword::어빌리티석), 30'000);

  PassDays(12);
  Tap("모두 받기");
  Tap("받기");
  EXPECT_EQ(TopPopup(), "모험지원출석판") << "the final reward waits for day 21";
  PassDays(1);
  const BigInteger before = Held(Reword::스피넬);
  Tap("받기");
  EXPECT_EQ(TopPopup(), "");
  EXPECT_FALSE(world.FindName("GrowthQuest_Icon"));
  ComeBack();
  EXPECT_FALSE(support_board::GetFinalReward_Func());
  EXPECT_EQ(Held(Reword::스피넬), before + 2'500'000);
  Begin();
  EXPECT_FALSE(world.FindName("GrowthQuest_Icon"));
}

TEST_F(GuideTest, FastGrowthFollowsTheFightBehindIt) {
  BeginAt(20'001);
  Tap("성장가속퀘스트");
  Guides().FastGrowth_Progress(HearthmarkQuest::kKills, 10'000);
  Wait(1.1);
  Tap("보상 받기");
  EXPECT_TRUE(GrowthQuest{HearthmarkQuest::kKills}.IsClaimed());
}

TEST_F(GuideTest, TheGlobalServerHasNoIcon) {
  SignIn();
  game.Of<GameService>().region = 1;
  StartInMainScene();
  for (const int level : {1, kFastGrowthLevel, kSupportBoardLevel}) {
    game.Of<PlayerInfo>().swordsmanship_Level = level;
    EXPECT_FALSE(world.FindName("GrowthQuest_Icon")) << level;
  }
}

}  // namespace
