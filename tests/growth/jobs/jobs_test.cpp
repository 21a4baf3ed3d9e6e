#include "game_test.h"
#include "growth/jobs/job_change.h"
#include "growth/jobs/job_skill_state.h"
#include "growth/jobs/job_skills.h"
#include "modes/challenges/challenge_stage.h"
#include "player/player_info.h"
#include "player/stats/all_slots.h"
#include "player/stats/player_stat.h"

namespace {

class JobsTest : public GameTest {
 protected:
  void OpenJobs() {
    StartInMainScene();
    StopTheFight();
    Tap("전직");
  }
  void Buy(const char* node) { Tap(*world.FindName(node), "+"); }
  static const JobSkillNode& Node(std::string_view name) {
    const auto nodes = JobSkillNodes(name.starts_with("Magic") ? JobBranch::Magic : JobBranch::Physical);
    return *std::ranges::find_if(nodes, [&](const JobSkillNode& node) { return node.name == name; });
  }
};

TEST_F(JobsTest, TwoChangesBringBothRewards) {
  OpenJobs();
  EXPECT_TRUE(Shows("필요: 공격력 강화 +5,000")) << "in figures, as the upgrades tell it";
  Tap("전직하기");
  EXPECT_EQ(Notice(), GameManager::Get_InfoPopUp(InfoType::조건부족));

  const std::vector<JobInfo> jobs = game.Of<PlayerInfo>().jobInfos;
  const int spinel = game.Of<PlayerInfo>().spinel;
  game.Of<PlayerStat>().damage_Level = jobs[2].Conditioncount;
  CutOff();
  Tap("전직하기");
  EXPECT_EQ(Notice(), GameManager::Get_InfoPopUp(InfoType::네트워크오류));
  EXPECT_EQ(CurrentJob(), 0);
  RefuseNothing();
  EXPECT_FALSE(ChangeJobTo(2)) << "no job is skipped";

  for (int i = 0; i < 2; ++i) {
    Tap("전직하기");
    EXPECT_EQ(TopPopup(), "전직성공");
    Tap("확인");
  }
  KillAndRestart();
  EXPECT_EQ(game.Of<PlayerInfo>().Current_Job, ChangeJob::모험가3급);
  EXPECT_EQ(game.Of<PlayerInfo>().spinel, spinel + jobs[1].Rewordcount);
  EXPECT_EQ(game.Of<PlayerInfo>().Job_Point, jobs[2].Rewordcount);
  EXPECT_EQ(game.Of<CalculateManager>().stat_Base_Damage, jobs[2].Damage);
}

TEST_F(JobsTest, TheBonusesPopupNamesWhatALaterJobWillBring) {
  OpenJobs();
  game.Of<PlayerInfo>().Current_Job = ChangeJob::전문가1급;
  Tap("보유 효과 ▼");
  EXPECT_TRUE(Shows("+ 30%") && !Shows("+ 20%"));
  Tap("+ 30%");
  EXPECT_TRUE(Shows("+ 20%"));
  EXPECT_EQ(game.Of<CalculateManager>().job_Retention_Effect_WeaponDamage_Up, 0);
}

TEST_F(JobsTest, EachStretchOfTheLadderComparesItsOwnValue) {
  SignIn();
  auto &attack = game.Of<PlayerStat>().damage_Level, &stat = game.Of<PlayerStat>().StatDamage_Level;
  for (const auto& [job, value] :
       {std::pair{7, &attack}, {8, &stat}, {47, &stat}, {48, &game.Of<ChallengeStage>().Darkness_Floor}}) {
    *value = game.Of<PlayerInfo>().jobInfos[job].Conditioncount - 1;
    EXPECT_FALSE(조건체크(job)) << job;
    ++*value;
    EXPECT_TRUE(조건체크(job)) << job;
    *value = 0;
  }
  EXPECT_FALSE(조건체크(0) || 조건체크(kLastJob + 1));
}

TEST_F(JobsTest, AFullNodeOpensTheNextAndATicketResetsTheTree) {
  OpenJobs();
  game.Of<PlayerInfo>().Job_Point = 3;
  Tap("스킬 트리");
  EXPECT_TRUE(Shows("0% → 800%"));
  Buy("Physical_Skill_1");
  EXPECT_FALSE(Node("Physical_Skill_2").GetPoint());
  Buy("Physical_Skill_1");
  EXPECT_TRUE(Shows("2000%") && Shows("Max : 2"));
  Buy("Physical_Skill_2");
  Buy("Physical_Skill_2");
  EXPECT_EQ(Notice(), GameManager::Get_InfoPopUp(InfoType::포인트부족));

  Save();  // the levels must go with any save of the points
  KillAndRestart();
  EXPECT_EQ(game.Of<PlayerInfo>().Job_Point, 0);
  EXPECT_EQ(game.Of<CalculateManager>().jobSKill_Physical_1_1_Damage, 2000);
  EXPECT_EQ(game.Of<CalculateManager>().jobSKill_Physical_1_2_ArmorDown, 70);

  PopupManager::AllClose_PopUp();
  Frames(1);
  Tap("전직");
  Tap("스킬 트리");
  Tap("초기화");
  Tap("초기화하기");
  EXPECT_EQ(Notice(), GameManager::Get_InfoPopUp(InfoType::재화부족));
  game.Of<PlayerInfo>().Job_Init_Ticket = 2;
  Tap("초기화하기");
  EXPECT_EQ(game.Of<CalculateManager>().jobSKill_Physical_1_1_Damage, 0);
  EXPECT_FALSE(Job_Use_TicketInit().Run()) << "nothing is learned";
  KillAndRestart();
  EXPECT_EQ(game.Of<PlayerInfo>().Job_Point, 3);
  EXPECT_EQ(game.Of<PlayerInfo>().Job_Init_Ticket, 1);
  EXPECT_EQ(SpentJobPoints(), 0);
}

TEST_F(JobsTest, LevelsFillTheirSlots) {
  using C = CalculateManager;
  const struct {
    const char* node;
    int level;
    int C::* slot;
    int value;
  } cases[]{
      {"Physical_Skill_15", 11, &C::jobSKill_Physical_1_15_Awakened_Critical_Dmg, 39'500},
      {"Physical_Skill_15", 30, &C::jobSKill_Physical_1_15_Awakened_Critical_Dmg, 135'000},
      {"Physical_Skill_15", 31, &C::jobSKill_Physical_1_15_Awakened_Critical_Dmg, 0},
      {"Physical_Skill_Two_9", 10, &C::jobSKill_Physical_2_9_Final_Skilled_Critical_Dmg_모험가, 450},
      {"Physical_Skill_Two_9", 10, &C::jobSKill_Physical_2_9_Final_Skilled_Critical_Dmg_용병, 750},
      {"Physical_Skill_Two_13", 20, &C::jobSKill_Physical_2_13_Final_Damage_용병, 612'000},
      {"Magic_Skill_15", 10, &C::jobSKill_Magic_1_15_Magic_Damage_Up, 480},
      {"Magic_Skill_Two_13", 30, &C::jobSKill_Magic_2_13_Magic_TripleAttack_Dmg, 25'160},
  };
  for (const auto& [node, level, slot, value] : cases) {
    Node(node).Level() = level;
    EXPECT_EQ(game.Of<CalculateManager>().*slot, value) << node << " at " << level;
  }
}

TEST_F(JobsTest, EachBranchTakes293PointsAndForksWhereItShould) {
  SignIn();
  EXPECT_EQ(Node("Physical_Skill_Two_1").Prerequisite(), &Node("Physical_Skill_2"));
  EXPECT_EQ(Node("Magic_Skill_Two_1").Prerequisite(), &Node("Magic_Skill_4"));
  for (const JobBranch branch : {JobBranch::Magic, JobBranch::Physical}) {
    game.Of<PlayerInfo>().Job_Point = 300;
    for (const JobSkillNode& node : JobSkillNodes(branch)) {
      while (node.CanBuy()) node.GetPoint();
    }
    EXPECT_EQ(game.Of<PlayerInfo>().Job_Point, 7);
    EXPECT_EQ(game.Of<JobSkillState>().Job_Type_Check(), branch == JobBranch::Physical);
  }
}

TEST_F(JobsTest, EveryNodeHasSlotsOfItsOwnThatALoadFillsAgain) {
  SignIn();
  game.Of<PlayerInfo>().Job_Point = 1'000;
  std::set<std::string_view> filled;
  for (const JobBranch branch : {JobBranch::Physical, JobBranch::Magic}) {
    for (const JobSkillNode& node : JobSkillNodes(branch)) {
      const StatSlots before = AllSlots();
      while (node.CanBuy()) node.GetPoint();
      const auto own = ChangedSince(before);
      EXPECT_FALSE(own.empty()) << node.name;
      for (const std::string_view slot : own) EXPECT_TRUE(filled.insert(slot).second) << slot;
    }
  }
  const StatSlots bought = AllSlots();
  Save();
  KillAndRestart();
  EXPECT_EQ(ChangedSince(bought), std::set<std::string_view>());
}

TEST_F(JobsTest, AnotherPlayersBranchCountsTheThirdLines) {
  EXPECT_FALSE(JobSkillState::IsPhysical(R"({"Magic_Skill_Three_1":1})"));
  EXPECT_TRUE(JobSkillState::IsPhysical(R"({"Physical_Skill_Two_1":2,"Magic_Skill_1":2})"));
  EXPECT_TRUE(JobSkillState::IsPhysical("{broken"));
}

}  // namespace
