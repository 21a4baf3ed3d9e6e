#include "growth/weapon/weapon.h"
#include "modes/fixture.h"
#include "modes/mine/gem_groups.h"
#include "modes/mine/gems.h"
#include "modes/mine/mine_state.h"
#include "modes/mine/mining.h"
#include "modes/mine/polishing.h"
#include "player/player_info.h"
#include "player/stats/calculate_manager.h"
#include "progress/mission.h"
#include "shell/public_library.h"

using namespace engine;

namespace {

struct MineTest : ModeTest {
  auto& counts() { return Mine().Mine_Crystal_Count_List; }
  int Gems() { return std::accumulate(counts().begin(), counts().end(), 0); }
  void Complete(int group) { std::fill_n(Mine().Mine_Crystal_Complete_List.begin() + 10 * group, 10, true); }

  void StartAsMiner() {
    StartInMainScene();
    game.Of<PlayerInfo>().swordsmanship_Level = 2000;
    StopTheFight();
    PopupManager::AllClose_PopUp();
  }
};

TEST_F(MineTest, OddsFollowTheFloorAndThenTheCollection) {
  SignIn();
  const struct {
    int floor, completed, first;
    std::vector<double> chances;
  } rows[]{{25, 0, 0, {80, 20}},
           {26, 0, 0, {70, 25, 5}},
           {501, 39, 6, {5, 15, 35, 25, 20}},
           {500, 12, 6, {15, 29, 30, 15, 11}},
           {501, 12, 10, {40, 30, 25, 5}},
           {600, 30, 28, {40, 30, 28, 2}}};
  for (const auto& row : rows) {
    Mine().Mine_Floor = row.floor;
    Complete(row.completed);
    EXPECT_EQ(Mine_Get_Rate().first_group, row.first) << row.floor;
    EXPECT_EQ(Mine_Get_Rate().chances, row.chances) << row.floor;
  }
}

TEST_F(MineTest, FusionCascadesUpTheLadderAndStopsAtItsEnd) {
  SignIn();
  Hold(Reword::잔해가공품, 10);
  counts()[399] = 7;
  EXPECT_FALSE(All_Synthesis());
  Complete(2);
  counts()[0] = 12;
  counts()[8] = 25;
  EXPECT_TRUE(All_Synthesis());
  EXPECT_EQ((std::array{counts()[0], counts()[1], counts()[9], counts()[10], counts()[399]}),
            (std::array{2, 2, 0, 1, 7}));
  EXPECT_EQ(Held(Reword::잔해가공품), 5);
  const CalculateManager& slots = game.Of<CalculateManager>();
  EXPECT_EQ(slots.mine_Green_stat_Damage, 21'000'000'000);  // the levels that were fused into, emptied or not
  EXPECT_EQ(slots.mine_Green_Bonus_Stat, 0);
  EXPECT_EQ(slots.mine_Red_Stat_Damage, 656);
  EXPECT_EQ(slots.mine_Red_Bonus_Stat, 300'000);
}

TEST_F(MineTest, ADrawEvolvesItsAnnouncedLinesOnce) {
  SignIn();
  Hold(Reword::황금열쇠, 4);
  counts()[3] = counts()[4] = counts()[5] = 3;
  GemDraw draw{kMineStore[0], {{3, 2}, {4, 3}, {5, 1}}};
  CutOff();
  EXPECT_FALSE(draw.Change());
  RefuseNothing();
  EXPECT_TRUE(draw.Change());
  EXPECT_FALSE(draw.Change());
  EXPECT_EQ((std::array{counts()[3], counts()[4], counts()[5], counts()[6]}), (std::array{1, 5, 2, 1}));
  EXPECT_EQ(Held(Reword::황금열쇠), 2);
}

TEST_F(MineTest, SingleGemsAndTheRelicOfferHaveTheirGates) {
  SignIn();
  Hold(Reword::크리스탈, 3'600);
  Mine().Mine_Floor = 324;
  EXPECT_FALSE(BuyGem(13));
  Mine().Mine_Floor = 325;
  EXPECT_TRUE(BuyGem(13));
  EXPECT_EQ(game.Of<Mission>().Of(AchievementType::파랑이좋겠군).Count, 1);
  Mine().Mine_Floor = 2000;
  EXPECT_FALSE(BuyGem(100));
  game.Of<Weapon>().Weapon_Type = 20;
  EXPECT_FALSE(DrawGems(kRelicStoreGems));
  game.Of<Weapon>().Weapon_Type = 21;
  EXPECT_TRUE(DrawGems(kRelicStoreGems));
  EXPECT_EQ(Held(Reword::크리스탈), 0);
}

TEST_F(MineTest, GemsAreDrawnEvolvedAndFusedByTapsAndKept) {
  StartAsMiner();
  Hold(Reword::크리스탈, 6'000);
  Hold(Reword::황금열쇠, 2);
  Hold(Reword::잔해가공품, 5);
  Tap("수집");
  Tap("보석");
  Tap("99개 뽑기");
  const auto drawn = counts();
  Tap("진화");
  Tap("확인");
  WaitUntil([&] { return Shows("진화했습니다!"); });
  EXPECT_NE(counts(), drawn);
  Tap("다시 뽑기");
  Tap("다시 뽑기");  // too dear now
  EXPECT_TRUE(Told(InfoType::재화부족));
  EXPECT_EQ(Gems(), 198);
  Tap("×");
  Tap("일괄 합성");
  Tap("확인");
  EXPECT_LT(std::ranges::max(counts()), 5);

  const auto fused = counts();
  const BigInteger attack = game.Of<CalculateManager>().mine_Green_stat_Damage;
  EXPECT_GT(attack, 0);
  KillAndRestart();
  EXPECT_EQ(counts(), fused);
  EXPECT_EQ(game.Of<CalculateManager>().mine_Green_stat_Damage, attack);
  EXPECT_EQ(Held(Reword::크리스탈), 0);
}

TEST_F(MineTest, TheGemsOfAGroupShowSharesThatMakeItsValue) {
  StartAsMiner();
  Mine().Mine_Crystal_Complete_List[10] = Mine().Mine_Crystal_Complete_List[12] =
      true;  // the first and the third level
  Tap("수집");
  Tap("보석");
  for (const char* shown : {"+ 500%", "+ 1000%", "+ 1500%"}) EXPECT_TRUE(Shows(shown)) << shown;
  EXPECT_TRUE(Shows("+ 1750%") && !Shows("+ 2500%")) << "whichever comes next";
}

TEST_F(MineTest, YieldsGrowWithLevelHoursAndFloor) {
  using enum MineralType;
  const struct {
    MineralType type;
    int level, hours, floor, count;
  } rows[]{{스피넬광산, 0, 1, 0, 312},         {스피넬광산, 0, 48, 549, 14'976},     {스피넬광산, 7, 48, 550, 606'000},
           {스피넬광산, 7, 48, 3000, 780'000}, {유물잔해광산, 5, 48, 0, 9'774},      {각성촉진제광산, 1, 48, 0, 0},
           {바친제물광산, 6, 48, 0, 286},      {가공된크리스탈광산, 4, 48, 2000, 51}};
  for (const auto& row : rows) {
    Mine().Mine_Floor = row.floor;
    EXPECT_EQ(Get_ExpectedReward(row.type, row.level, row.hours).Count, row.count);
  }
}

TEST_F(MineTest, ASlotIsStartedAndCollectedTwoDaysLater) {
  StartAsMiner();
  Hold(Reword::가공된크리스탈, 80);
  Tap("광산");
  EXPECT_FALSE(StartMining(1, MineralType::스피넬광산, 0));
  Tap("shaft 0");
  Tap("6");
  Tap("가공된크리스탈광산");
  EXPECT_TRUE(Told(InfoType::선택불가));
  Tap("유물잔해광산");
  Tap("채굴 시작");
  EXPECT_EQ(Mine().Processed_crystal, 3);
  EXPECT_EQ(game.Of<Mission>().Of(AchievementType::광산견습생).Count, 1);
  Tap("모두 받기");
  EXPECT_TRUE(Told(InfoType::보상획득불가능));

  Restart(48.1);
  StopTheFight();
  const BigInteger before = Held(Reword::유물잔해);
  Tap("광산");
  Tap("모두 받기");
  EXPECT_EQ(Held(Reword::유물잔해) - before, 17'454);
  KillAndRestart();
  EXPECT_FALSE(Mine().Mine_Mineral_List[0].Is_Proceed);
}

TEST_F(MineTest, StoppingEarlyPaysTheHoursThatHaveBegunOnceTheFirstIsOver) {
  SignIn();
  for (const auto& [hours, paid] : {std::pair{0.05, 0}, {0.95, 0}, {1.05, 2}, {9.5, 10}, {47.05, 48}}) {
    ASSERT_TRUE(StartMining(0, MineralType::커버스톤광산, 0));
    PassHours(hours);
    const BigInteger before = Held(Reword::커버스톤);
    EXPECT_TRUE(MiningCompleteSave(0));
    EXPECT_FALSE(MiningCompleteSave(0));
    EXPECT_EQ(Held(Reword::커버스톤) - before, paid * 270) << hours;
  }
}

TEST_F(MineTest, AChosenKindOfCrystalCostsMore) {
  SignIn();
  const Polishing faded{10, CrystalPave::CrystalRewardType::FadedCrystal};
  Hold(Reword::크리스탈, 349'999);
  EXPECT_EQ(faded.Run(), (std::array{0, 10, 0}));
  EXPECT_FALSE(faded.Run());
  KillAndRestart();
  EXPECT_EQ(game.Of<CrystalPave>().Crystals[1], 10);
  EXPECT_EQ(Held(Reword::크리스탈), 174'999);
}

TEST_F(MineTest, AStoneIsRaisedWithPolishedCrystalsAndKeptWithoutALog) {
  StartAsMiner();
  Mine().Mine_Crystal_Complete_List.back() = true;
  Hold(Reword::크리스탈, 1'000'000);
  CrystalPave& pave = game.Of<CrystalPave>();
  pave.StoneLevels[1] = 19;
  Tap("수집");
  Tap("크리스탈 세공");
  Tap("강화");
  EXPECT_TRUE(Told(InfoType::재화부족));
  Tap("연마");
  Tap("100개 연마");
  Tap("확인");  // it takes all that he has
  EXPECT_EQ(*pave.Crystals[0] + *pave.Crystals[1] + *pave.Crystals[2], 100);
  const int remnants = pave.Crystals[0];
  Tap("×");
  Tap("스톤");
  CutOff();
  Tap("강화");
  EXPECT_EQ(pave.Crystals[0], remnants - 1);
  RefuseNothing();
  Tap("×");
  KillAndRestart();
  EXPECT_EQ(game.Of<CalculateManager>()._크리스탈세공_초월된능력치공격력, 7);
  EXPECT_EQ(game.Of<CalculateManager>()._크리스탈세공_총데미지, 25);
  EXPECT_EQ(GetNextPaveCondition(), 40);
}

}  // namespace
