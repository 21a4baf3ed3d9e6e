#include "goods/chart_goods.h"
#include "modes/challenges/challenge_rankings.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/mode_curves.h"
#include "server/charts/chart.h"
#include "server/charts/curves.h"

namespace {

using namespace curves;

// Where techniques count for little, what is left of a boss's health may come to nothing, and he could not be felled.
BigInteger HealthOf(double power) { return FromPower(std::max(power, 3.0)); }

// --- Challenge cave ---

// All pairs of two different patterns by turns: (0, 1), (0, 2) … (14, 13).
std::vector<Boss_Buff> BuffPair(int floor) {
  constexpr int kBuffs = 15;
  const int pair = floor % (kBuffs * (kBuffs - 1));
  const int first = pair / (kBuffs - 1), second = pair % (kBuffs - 1);
  return {static_cast<Boss_Buff>(first), static_cast<Boss_Buff>(second + (second >= first))};
}

const ChartOf<ChanllengeMonster> kChallengeCave(
    "도전동굴_v5",
    [] {
      // By the stage. Sixteen of the first floors pay for a promotion of the weapon.
      static constexpr Point kCoverStones[] = {{0, 4000}, {1130, 6000}, {7525, 38'000}};
      return Floors(3000, kCaveStages, [](int, double stage) {
        return ChanllengeMonster{.Hp = HealthForHits(stage, kHits),
                                 .Damage = BlowOf(stage, kBlow),
                                 .Armor = ArmorAt(stage),
                                 .RewordCount = Whole<int64_t>(OnLines(kCoverStones, stage))};
      });
    },
    [](auto rows) {
      for (int floor = 0; ChanllengeMonster & row : rows) {
        row.Boss_Obj = floor / 10;
        row.Boss_Buffs = BuffPair(floor++);
      }
      Challenges().chanllengeMonsters = std::move(rows);
    },
    [](auto& chart) {
      chart.Column("hp", &ChanllengeMonster::Hp)
          .Column("attack", &ChanllengeMonster::Damage)
          .Column("armor", &ChanllengeMonster::Armor)
          .Column("rewordcoverstone", &ChanllengeMonster::RewordCount)
          .Needs(1);
    });

// --- Altar of darkness ---

const ChartOf<DarknessMonster_Struct> kDarkness(
    "어둠의제단_v7",
    [] {
      return Floors(500, kAltarStages, [](int floor, double stage) {
        // The later jobs ask for floors of this altar, so a floor may only ask for a job that can be had before it.
        const int job = floor < 50 ? Job(stage) : 47 + (floor - 50) / 5;
        constexpr double kShareOfJob = 0.05;  // what a victory adds to the attack of his job
        return DarknessMonster_Struct{.Hp = HealthForHits(stage, kHits),
                                      .Damage = BlowOf(stage, kBlow),
                                      .Armor = ArmorAt(stage),
                                      .Magic_armor = MagicArmorAt(stage),
                                      .Get_JobAttack = FromPower(JobAttackPower(job) + std::log10(kShareOfJob)),
                                      .Condition = job,
                                      .JobPoint = floor < 50 ? 5 + floor / 20 : 3 + floor / 350,  // see the jobs' own
                                      .JobSKillInit = 1 + floor / 150,  // for the mercenaries' promotions
                                      .Type = floor % 25 == 24 ? 2
                                              : floor % 5 == 4 ? 1
                                                               : 0};
      });
    },
    [](auto rows) { Challenges().DarknessMonsters = std::move(rows); },
    [](auto& chart) {
      chart.Column("hp", &DarknessMonster_Struct::Hp)
          .Column("attack", &DarknessMonster_Struct::Damage)
          .Column("armor", &DarknessMonster_Struct::Armor)
          .Column("magicarmor", &DarknessMonster_Struct::Magic_armor)
          .Column("job", &DarknessMonster_Struct::Condition)
          .Column("jobattack", &DarknessMonster_Struct::Get_JobAttack)
          .Column("jobpoint", &DarknessMonster_Struct::JobPoint)
          .Column("jobskillinit", &DarknessMonster_Struct::JobSKillInit)
          .Column("type", &DarknessMonster_Struct::Type)
          .Needs(51);
    });

// --- Mercenary training school ---

const ChartOf<SoldierSchoolMonster_Struct> kSchool(
    "용병훈련소_v2",
    [] {
      return Floors(500, kSchoolStages, [](int floor, double stage) {
        const double worth = 500 + 20 * floor;
        const int rewards[] = {AmountWorth(Reword::스피넬, worth), AmountWorth(Reword::용병의징표, worth),
                               1 + floor / 100};
        return SoldierSchoolMonster_Struct{.Hp = HealthForHits(stage, kHits),
                                           .Damage = BlowOf(stage, kBlow),
                                           .Armor = ArmorAt(stage),
                                           .Magic_armor = MagicArmorAt(stage),
                                           .Type = floor / 3 % 3,
                                           .RewardType = floor % 3,
                                           .Reward = rewards[floor % 3]};
      });
    },
    [](auto rows) { Challenges().SoldierSchoolMonsters = std::move(rows); },
    [](auto& chart) {
      chart.Column("hp", &SoldierSchoolMonster_Struct::Hp)
          .Column("attack", &SoldierSchoolMonster_Struct::Damage)
          .Column("armor", &SoldierSchoolMonster_Struct::Armor)
          .Column("magicarmor", &SoldierSchoolMonster_Struct::Magic_armor)
          .Column("bosstype", &SoldierSchoolMonster_Struct::Type)
          .Column("rewardtype", &SoldierSchoolMonster_Struct::RewardType)
          .Column("reward", &SoldierSchoolMonster_Struct::Reward)
          .Scaled(&SoldierSchoolMonster_Struct::Hp);
    });

// --- Tower of trial ---

const ChartOf<TestTowerMonster_Struct> kTestTower(
    "시험의탑_v1",
    [] {
      constexpr int kFloorsALevel = 10;
      constexpr Point kStages[] = {{0, 735}, {16, 975}, {280, 5450}, {299, 8950}};  // the first guide asks for floor 16
      return Floors(kTowerFloors, kStages, [](int floor, double stage) {
        const int level = floor / kFloorsALevel;
        // A strike there is six hits of one percent each, whatever the technique.
        const double strike = std::log10(6 * 0.01) - TechniquePower(stage);
        const int barrier = level;
        return TestTowerMonster_Struct{
            .Level = level + 1,
            .Floor = floor % kFloorsALevel + 1,
            .Hp = HealthOf(BossHealthPower(stage) + strike + std::log10(kHits / 12 * (100 - barrier) / 100)),
            .Armor = ArmorAt(stage),
            .MagicArmor = MagicArmorAt(stage),
            .Damage = BlowOf(stage, kBlow),
            .Critical = 5 + level,
            .Evasion = 4 * level,
            .Barrior = barrier,
            .Element = floor % 4,
            .Element_Shame = 10 * (level + 1),
            .MainType = level % 4};
      });
    },
    [](auto rows) { Challenges().TestTowerMonsters = std::move(rows); },
    [](auto& chart) {
      chart.Column("level", &TestTowerMonster_Struct::Level)
          .Column("floor", &TestTowerMonster_Struct::Floor)
          .Column("hp", &TestTowerMonster_Struct::Hp)
          .Column("armor", &TestTowerMonster_Struct::Armor)
          .Column("magicarmor", &TestTowerMonster_Struct::MagicArmor)
          .Column("attack", &TestTowerMonster_Struct::Damage)
          .Column("critical", &TestTowerMonster_Struct::Critical)
          .Column("evasion", &TestTowerMonster_Struct::Evasion)
          .Column("barrior", &TestTowerMonster_Struct::Barrior)
          .Column("element", &TestTowerMonster_Struct::Element)
          .Column("element_shame", &TestTowerMonster_Struct::Element_Shame)
          .Column("maintype", &TestTowerMonster_Struct::MainType)
          .Needs(1);
    });

// --- Swordsman path ---

const ChartOf<SwordsmanMonster_Struct> kSwordsmanPath(
    "검사의길_v4",
    [] {
      constexpr Point kStages[] = {{0, kPathStage}, {50, 810}, {1000, 8200}};
      return Floors(kPathFloors, kStages, [](int, double stage) {
        // A strike there is six hits of as many percent as the technique's number, times five for each weapon tier.
        const double technique = std::pow(stage / 4, 2.0 / 3), tier = stage / 20;
        const double strike = std::log10(6 * technique / 100 * (1 + 5 * tier)) - TechniquePower(stage);
        return SwordsmanMonster_Struct{.Hp = HealthOf(BossHealthPower(stage) + strike + std::log10(kHits / 12)),
                                       .Damage = BlowOf(stage, kBlow),
                                       .Armor = ArmorAt(stage),
                                       .MagicArmor = MagicArmorAt(stage)};
      });
    },
    [](auto rows) { Challenges().SwordsmanMonsters = std::move(rows); },
    [](auto& chart) {
      chart.Column("hp", &SwordsmanMonster_Struct::Hp)
          .Column("attack", &SwordsmanMonster_Struct::Damage)
          .Column("armor", &SwordsmanMonster_Struct::Armor)
          .Column("magicarmor", &SwordsmanMonster_Struct::MagicArmor);
    });

// --- Sky island ---

const ChartOf<SkylandMonster_Struct> kSkyland(
    "하늘섬_v3",
    [] {
      return Floors(200, kSkylandStages, [](int floor, double stage) {
        // The birds come in a flock, and each cut is one bare hit.
        return SkylandMonster_Struct{.Hp = HealthOf(OnLines(Hero().bare_hit, stage) - std::log10(2)),
                                     .Damage = BlowOf(stage, kBlow),
                                     .Count = 2 + floor / 20};
      });
    },
    [](auto rows) { Challenges().SkylandMonsters = std::move(rows); },
    [](auto& chart) {
      chart.Column("hp", &SkylandMonster_Struct::Hp)
          .Column("attack", &SkylandMonster_Struct::Damage)
          .Column("count", &SkylandMonster_Struct::Count);
    });

// --- Teacher's teaching ---

const ChartOf<TeacherMonster_Struct> kTeacher(
    "스승의가르침_v1",
    [] {
      return Floors(60, kTeacherStages, [](int floor, double stage) {
        return TeacherMonster_Struct{.Hp = HealthForHits(stage, kHits),
                                     .Damage = BlowOf(stage, kBlow),
                                     .Armor = ArmorAt(stage),
                                     .Magic_armor = MagicArmorAt(stage),
                                     .Evasion = 2 * floor,
                                     .Condition = Job(stage) - 1};
      });
    },
    [](auto rows) { Challenges().TeacherMonsters = std::move(rows); },
    [](auto& chart) {
      chart.Column("hp", &TeacherMonster_Struct::Hp)
          .Column("attack", &TeacherMonster_Struct::Damage)
          .Column("armor", &TeacherMonster_Struct::Armor)
          .Column("magicarmor", &TeacherMonster_Struct::Magic_armor)
          .Column("evasion", &TeacherMonster_Struct::Evasion)
          .Column("condition", &TeacherMonster_Struct::Condition);
    });

}  // namespace
