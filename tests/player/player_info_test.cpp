#include "player/player_info.h"

#include <gtest/gtest.h>

#include "engine/base/enum_name.h"
#include "engine/base/log.h"
#include "growth/potential/potential.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/hub/mode_visits.h"
#include "player/stats/calculate_manager.h"
#include "player/synergies.h"
#include "progress/achievements/achievement_rules.h"
#include "progress/hearthmark_quest.h"
#include "progress/mission.h"
#include "server/game_clock.h"
#include "server/play.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"

namespace {

// A game whose start has loaded everything, with jobs and techniques whose numbers are easy to recognise.
class PlayerTest : public testing::Test {
 protected:
  PlayerTest() {
    BeginPlay();
    for (int job = 0; job < 137; ++job) player.jobInfos.push_back({job * 10, job});
    for (int row = 0; row < 165 * 5; ++row) {
      player.sword_Structs.push_back({.Count = row, .Percent = row * 2, .Level = row / 5 * 100, .Interval = 10});
    }
  }

  GameManager game;
  PlayerInfo& player = game.Of<PlayerInfo>();
  CalculateManager& slots = game.Of<CalculateManager>();
};

TEST_F(PlayerTest, GoldStopsAtItsMost) {
  const BigInteger most = engine::Power(10, 192);
  BigInteger told;
  const auto following = player.gold.Changed.Follow([&](const BigInteger& amount) { told = amount; });
  player.gold = most - 1;
  EXPECT_EQ(player.gold, most - 1);
  player.gold += 7;
  EXPECT_EQ(player.gold, most);
  EXPECT_EQ(told, most);
}

TEST(ExpTable, GivesEachBandsValues) {
  const std::pair<int, uint64_t> values[] = {
      {1, 200},
      {2, 230},
      {3, 260},
      {0, 200},
      {40, 8400},
      {41, 8925},
      {409, 12779224},
      {999, 95924968},
      {1000, 98500000},
      {4000, 4792000000},
      {24000, 416084000000},
      {150000, 248720260065408},
      {180000, 1169431700000000},
  };
  for (const auto& [level, exp] : values) EXPECT_EQ(Exp_Table(level), exp) << level;
}

TEST_F(PlayerTest, ExpBecomesLevelsAndPassivePoints) {
  int effects = 0;
  const auto following = player.PlayerAnimation_LevelUpEvent.Follow([&] { ++effects; });
  player.exp = 200 + 230 + 260 + 5;
  EXPECT_EQ(player.swordsmanship_Level, 4);
  EXPECT_EQ(player.exp, 5u);
  EXPECT_EQ(player.Passive_Current_point, 3);
  EXPECT_EQ(player.MaxExp, Exp_Table(4));
  EXPECT_EQ(effects, 1);
  EXPECT_EQ(game.Of<Mission>().mission_[4].Current_progress, 3);
  EXPECT_TRUE(game.Of<ModeVisits>().Fisrt_login);

  EndPlay();
  player.exp = 5'000;
  EXPECT_EQ(player.swordsmanship_Level, 4);
  EXPECT_EQ(player.exp, 5'000u);
}

TEST_F(PlayerTest, SomeLevelsChangeTheGrowthGuide) {
  std::vector<int> guides;
  const auto following = game.Of<HearthmarkQuest>().GrowthQuest_Icon_HearthmarkQuest_Change.Follow(
      [&](int guide) { guides.push_back(guide); });
  game.Of<GameClock>().time = engine::ServerTime(2026, 5, 4, 12);
  EndPlay();
  player.swordsmanship_Level = 20'001;
  BeginPlay();
  for (const int level : {20'000, 20'001, 20'002, 70'001}) player.swordsmanship_Level = level;
  EXPECT_EQ(guides, (std::vector{1, 2}));
  EXPECT_EQ(game.Of<HearthmarkQuest>().AdventureSupportAttendance_StartDate, engine::ServerTime(2026, 5, 4));
}

TEST_F(PlayerTest, LevelBringsTheTowersBonuses) {
  game.Of<ChallengeStage>().Swordsman_BestFloor = 101'2345;
  player.swordsmanship_Level = 35'000;
  EXPECT_EQ(slots.Swordsman_Exp, 2'500 + 50 + 750);
  EXPECT_EQ(slots.TestTower_Exp, 2'300);
  EXPECT_EQ(slots.testTower_Final_Gold, 65);
  player.swordsmanship_Level = 2'000'000;
  EXPECT_EQ(slots.testTower_Gold, 800);
  EXPECT_EQ(slots.testTower_Property_Exp, 20);
}

TEST_F(PlayerTest, JobsGiveTheirBaseAndRetentionBonuses) {
  const auto bonuses = [&] {
    return std::array{slots.job_Retention_Effect_StatDamage_Up, slots.job_Retention_Effect_WeaponDamage_Up,
                      slots.job_Retention_Effect_WeaponCriticalDamage_Up, slots.job_Retention_Effect_FinalDamage_Up,
                      slots.job_Retention_Effect_FinalcriticalDamage_Up};
  };
  player.Current_Job = static_cast<ChangeJob>(11);
  EXPECT_EQ(bonuses(), (std::array{0, 0, 0, 0, 0}));
  player.Current_Job = static_cast<ChangeJob>(12);
  EXPECT_EQ(bonuses(), (std::array{30, 0, 0, 0, 0}));
  player.Current_Job = static_cast<ChangeJob>(28);
  EXPECT_EQ(bonuses(), (std::array{30, 20, 20, 15, 15}));
  EXPECT_EQ(slots.stat_Base_Damage, 280);
  EXPECT_EQ(slots.stat_Base_HP, 28);
  player.Job_Damage = 12;
  EXPECT_EQ(slots.stat_Job_Damage, 12);

  EXPECT_EQ(engine::EnumCount<ChangeJob>(), 137u);
  EXPECT_EQ(engine::EnumName(static_cast<ChangeJob>(60)), "용사1급");
}

TEST_F(PlayerTest, TechniquesGrowWithTheHeroUpToTheirLastStep) {
  EXPECT_EQ(engine::EnumCount<Swordsmanship>(), 165u);
  EXPECT_EQ(engine::EnumName(static_cast<Swordsmanship>(75)), "각성된쉐도우슬래시");
  EXPECT_EQ(engine::EnumName(static_cast<Swordsmanship>(164)), "불멸의트리플스탭");

  player.swordsmanship_Level = 225;
  player.Current_Swordsmanship = Swordsmanship::라이트닝폴;
  EXPECT_EQ(slots.sword_Damage_Count, 12);
  EXPECT_EQ(slots.sword_Damage_Percent, 24);
  player.swordsmanship_Level = 9'000;
  EXPECT_EQ(slots.sword_Damage_Count, 14);
  player.SelectSword = Swordsmanship::라이트닝폴;
  EXPECT_EQ(slots.sword_Effect_Step, 4);
  player.swordsmanship_Level = 1;
  EXPECT_EQ(slots.sword_Damage_Count, 10);
  EXPECT_EQ(slots.sword_Effect_Step, 0);

  player.sword_Structs.resize(3);
  engine::ExpectErrors errors;
  player.Current_Swordsmanship = Swordsmanship::더블어택;
  EXPECT_EQ(slots.sword_Damage_Count, 1);
  EXPECT_EQ(slots.sword_Damage_Percent, 100);
  EXPECT_EQ(errors.errors.size(), 1u);
}

TEST_F(PlayerTest, SkillEffectGrowsWithWhatWasLearnedLast) {
  const struct {
    int learned, sword, effect;
  } rows[] = {{70, 5, 5},   {74, 5, 5},    {75, 5, 40},   {144, 5, 40},   {145, 5, 75}, {104, 0, 0},
              {105, 0, 35}, {140, 30, 65}, {163, 30, 65}, {164, 30, 100}, {164, 24, 94}};
  for (const auto& row : rows) {
    player.Current_Swordsmanship = static_cast<Swordsmanship>(row.learned);
    EXPECT_EQ(player.Get_SKillEffect(row.sword), row.effect) << row.learned << " " << row.sword;
  }
}

TEST_F(PlayerTest, KillsTrainTheElementOfTheSelectedSword) {
  player.Current_Swordsmanship = static_cast<Swordsmanship>(17);
  EXPECT_EQ(player.Property_Exp(), 102);
  player.Current_Swordsmanship = static_cast<Swordsmanship>(164);
  EXPECT_EQ(player.Property_Exp(), 105);
  player.Get_Property_Exp(3);
  EXPECT_EQ(player.Sum_Property_Exp(), 0);
  player.SelectSword = Swordsmanship::라이트닝폴;
  slots.pet_Property_Exp = 5;
  const int64_t each = 110 + slots.testTower_Property_Exp;
  player.Get_Property_Exp(3);
  EXPECT_EQ(player.WindExp, 3 * each);
  EXPECT_EQ(player.Sum_Property_Exp(), 3 * each);

  const std::pair<int64_t, int> steps[] = {
      {-1, 0}, {49'999'999, 0}, {50'000'000, 1}, {125'000'000, 2}, {250'000'000, 3}};
  for (const auto& [exp, step] : steps) {
    player.FireExp = exp;
    EXPECT_EQ(player.Property_Step(Property_Type::불), step) << exp;
  }
  EXPECT_EQ(PlayerInfo::Get_Property(36), Property_Type::바람);
  EXPECT_EQ(PlayerInfo::Get_Property(-1), Property_Type::바람);
}

TEST_F(PlayerTest, SynergiesHoldAfterALoadWithoutAFight) {
  player.FireExp = player.WindExp = 10 * PlayerInfo::kElementLevelExp;
  SlotsAfterLoad::Run();
  EXPECT_EQ(slots.swordProperty_Buff_1_경험치획득량증가, 100);
  EXPECT_EQ(slots.property_Damage_Percent, 20);
}

TEST_F(PlayerTest, SynergiesHoldFromTheirLevels) {
  const auto set = [&](int64_t fire, int64_t water, int64_t earth, int64_t wind) {
    player.FireExp = fire;
    player.WaterExp = water;
    player.EarthExp = earth;
    player.WindExp = wind;
    player.All_Synergy_Check();
    return Current_Count(AchievementType::검신);
  };
  constexpr int64_t kLevel = 2'500'000;
  EXPECT_EQ(set(0, 0, 0, 0), 0);
  EXPECT_EQ(set(10 * kLevel, 0, 0, 10 * kLevel), 1);
  EXPECT_EQ(slots.swordProperty_Buff_1_경험치획득량증가, 100);
  EXPECT_EQ(set(10 * kLevel - 1, 0, 0, 10 * kLevel), 0);
  EXPECT_EQ(slots.swordProperty_Buff_1_경험치획득량증가, 0);
  set(0, 45 * kLevel, 0, 45 * kLevel);
  EXPECT_EQ(slots.swordProperty_Buff_5_모험가공격속도증가, 0.05f);
  set(940 * kLevel, 1230 * kLevel, 820 * kLevel, 0);
  EXPECT_EQ(slots.swordProperty_Buff_72_최종보너스어택데미지, 2'350);
  EXPECT_EQ(slots.swordProperty_Buff_80_최종보너스어택데미지, 4'500);
  set(939 * kLevel, 1230 * kLevel, 820 * kLevel, 0);
  EXPECT_EQ(slots.swordProperty_Buff_72_최종보너스어택데미지, 2'350);
  EXPECT_EQ(slots.swordProperty_Buff_80_최종보너스어택데미지, 0);
  set(2'400'000, 2'400'000, 0, 0);
  EXPECT_EQ(slots.property_Damage_Percent, 1);
  EXPECT_EQ(set(2000 * kLevel, 2000 * kLevel, 2000 * kLevel, 2000 * kLevel), 80);
}

// Each synergy and each passive has a slot of its own, so that none overwrites another's.
TEST_F(PlayerTest, EveryTableRowFillsItsOwnSlot) {
  const auto filled = [&] {
    size_t count = 0;
    slots.VisitSlots([&](std::string_view, const auto& slot) { count += slot != 0; });
    return count;
  };
  for (const Synergy& synergy : Synergies()) FillSlot(synergy.slot, 1, synergy.value);
  size_t rows = Synergies().size();
  EXPECT_EQ(filled(), rows);
  for (int i = 1; i < PlayerInfo::kPassives; ++i) player.Passive(i) = 10;
  rows += PlayerInfo::kPassives - 1;
  EXPECT_EQ(filled(), rows);
  for (auto& level : game.Of<Potential>().잠재능력_강화단계들) level = 10;
  rows += game.Of<Potential>().잠재능력_강화단계들.size();
  EXPECT_EQ(filled(), rows);
}

TEST_F(PlayerTest, PassivesFillTheirSlotsAndCanBeTakenBack) {
  const std::pair<int, int> attack[] = {{99, 3'960}, {100, 21'000}, {250, 54'000}};
  for (const auto& [level, value] : attack) EXPECT_EQ(PlayerInfo::passive_DamageCal(level), value) << level;

  player.Passive_Current_point = 3;
  player.Passive_Damage_Level = 60;
  player.Passive_4_향상된최종HP = 40;
  EXPECT_EQ(slots.sword_Damage, 2'400);
  EXPECT_EQ(slots._Passive_4_향상된최종HP, 40 * 0.15f);
  player.Init();
  EXPECT_EQ(player.Passive_Current_point, 103);
  EXPECT_EQ(player.Passive_Damage_Level, 0);
  EXPECT_EQ(slots.sword_Damage, 0);
  EXPECT_EQ(slots._Passive_4_향상된최종HP, 0);
}

TEST_F(PlayerTest, SpecialSwords) {
  const auto levels = {&PlayerInfo::Strong_Sword,       &PlayerInfo::Fast_Sword,        &PlayerInfo::Defense_Sword,
                       &PlayerInfo::Basic_Sword_Damage, &PlayerInfo::Basic_Sword_Speed, &PlayerInfo::Fast_Sword_Damage};
  for (const auto level : levels) {
    EXPECT_FALSE(player.Awakening_Condtion());
    player.*level = Special_SwordLevel::육장;
  }
  EXPECT_TRUE(player.Awakening_Condtion());
  EXPECT_EQ(slots.specialSword_Damage_Percent, 120);
  EXPECT_EQ(slots.specialSword_Speed, 6 * 0.04f);
  EXPECT_EQ(slots.specialSword_Fastsword_Damage, 240);

  const int strong[] = {0, 80, 110, 160, 225, 300, 400, 0};
  for (int level = 0; level <= 7; ++level) {
    const auto& effect = PlayerInfo::일반비급가져오기(static_cast<Special_SwordLevel>(level));
    EXPECT_EQ(effect.Count * effect.Percent, strong[level]) << level;
  }
}

TEST_F(PlayerTest, CollectionsAreClaimableByWholeSteps) {
  player.Collections_Index[0] = 299;
  EXPECT_FALSE(player.Collections_Claimable());
  player.Collections_Index[0] = 750;
  EXPECT_EQ(player.Collections_Claims(0), 2);
  EXPECT_TRUE(player.Collections_Claimable());
}

}  // namespace
