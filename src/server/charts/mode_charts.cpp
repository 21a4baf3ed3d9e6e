/*
 * Defines one chart for each mode as three functions: one computes the rows, one moves them into
 * the game object that holds them, and one ties fields to column names. Except for the ranking's
 * fixed table, rows come from `Floors`, which turns a floor into a stage on the mode's line and
 * hands both to the row maker. The maker then takes health, blow and armour from the stage, so
 * moving a point of the line shifts a floor's whole strength at once. Where techniques don't
 * count, health is put together from powers, which are logarithms, so adding them multiplies.
 */
#include "growth/arcana/artifact.h"
#include "modes/challenges/challenge_stage.h"
#include "player/contents.h"
#include "server/charts/chart.h"
#include "server/charts/curves.h"

// The opponents of the content modes. Each mode has a line of points that says at which stage a player should reach a
// floor; its boss then takes most of the run's minute.
namespace {

using namespace curves;

// A real number, since it is divided below: 40.0 / 12 is 3.33, where whole numbers would give 3.
constexpr double kHits = 40;    // mean hits that fell a mode's boss
constexpr double kBlow = 0.01;  // the share of the hero's health that a blow takes

// Hides `curves::ArmorAt`. The using directive makes that one visible only as if from the
// enclosing scope, so a plain call in this namespace finds this one first and isn't ambiguous.
// Without it the calls below would still compile, but with the armour of the stages' monsters. The
// cast cuts the fraction: stage 500 gives 2, stage 8400 gives 42.
int ArmorAt(double stage) { return static_cast<int>(stage / 200); }

// Looked up at each call and not checked for null, so the instance and its `challengeStage` must
// exist before a chart is filled.
ChallengeStage& Challenge() { return *GameManager::instance->challengeStage; }

// Rows of `count` floors, made by `make(floor from 0, the stage at which it is reached)`.
template <typename Make>
auto Floors(int count, std::span<const Point> stages, Make make) {
  // The row type is whatever `make` returns; the call inside decltype is not run.
  std::vector<decltype(make(0, 0.0))> rows;
  rows.reserve(count);
  // Past the last point `OnLines` goes on along the outer line, so a mode may have more floors
  // than its points cover.
  for (int floor = 0; floor < count; ++floor) rows.push_back(make(floor, OnLines(stages, floor)));
  return rows;
}

// --- Challenge cave ---

// All pairs of two different patterns by turns: (0, 1), (0, 2) … (14, 13).
std::vector<Boss_Buff> BuffPair(int floor) {
  // Fifteen patterns make 15 * 14 = 210 ordered pairs, then they start over: floor 210 gets the
  // pair of floor 0.
  constexpr int kBuffs = 15;
  const int pair = floor % (kBuffs * (kBuffs - 1));
  const int first = pair / (kBuffs - 1), second = pair % (kBuffs - 1);
  // `second` counts only the 14 patterns other than `first`, so from `first` upwards it moves up
  // by one and can't equal it. Floor 14 gives 1 and 0 and stays (1, 0); floor 15 gives 1 and 1 and
  // becomes (1, 2).
  return {static_cast<Boss_Buff>(first), static_cast<Boss_Buff>(second + (second >= first))};
}

const ChartOf<ChanllengeMonster> kChallengeCave(
    "도전동굴_v5",
    [] {
      return Floors(3000, kCaveStages, [](int, double stage) {
        // `Whole` rounds to four significant digits before it makes a whole number, so stage 4201
        // pays 126500 and not 126530.
        return ChanllengeMonster{.Hp = HealthForHits(stage, kHits),
                                 .Damage = BlowOf(stage, kBlow),
                                 .Armor = ArmorAt(stage),
                                 .RewordCount = Whole<int64_t>(500 + 30 * stage)};
      });
    },
    [](auto rows) {
      // `Boss_Obj` and `Boss_Buffs` have no column, so they are worked out here from a row's
      // place. The rows must therefore arrive in floor order.
      for (int floor = 0; ChanllengeMonster & row : rows) {
        // Has to come before the next line, which moves the count on. Ten floors share a value, so
        // 3000 rows use 0 to 299.
        row.Boss_Obj = floor / 10;
        row.Boss_Buffs = BuffPair(floor++);
      }
      Challenge().chanllengeMonsters = std::move(rows);
    },
    [](auto& chart) {
      chart.Column("hp", &ChanllengeMonster::Hp)
          .Column("attack", &ChanllengeMonster::Damage)
          .Column("armor", &ChanllengeMonster::Armor)
          .Column("rewordcoverstone", &ChanllengeMonster::RewordCount)
          .Needs(1);
    });

// --- Unknown men ---

const ChartOf<Unknown_Men_Struct> kUnknownMen(
    "알수없는자_v4",
    [] {
      return Floors(100, kUnknownMenStages, [](int floor, double stage) {
        // Runs from 2000 on floor 0 to 26750 on floor 99, and is the same for the five goods whose
        // amounts are derived from it.
        const double worth = 2000 + 250 * floor;
        // `Offering` and `Gold` don't depend on `worth`; they climb by whole-number division.
        // Offering gains one every two floors, from 10 to 59, and gold one every 25 floors, from 1
        // to 4.
        return Unknown_Men_Struct{.Hp = HealthForHits(stage, kHits),
                                  .Damage = BlowOf(stage, kBlow),
                                  .Armor = ArmorAt(stage),
                                  .Magic_armor = ArmorAt(stage),
                                  .Offering = 10 + floor / 2,
                                  .Spinel = AmountWorth(Reword::스피넬, worth),
                                  .Coverstone = AmountWorth(Reword::커버스톤, worth),
                                  .Soulstone = AmountWorth(Reword::영혼석, worth),
                                  .Swordpaper = AmountWorth(Reword::찢어진비급서, worth),
                                  .Gold = 1 + floor / 25,
                                  .Powder = AmountWorth(Reword::유물잔해, worth)};
      });
    },
    [](auto rows) { Challenge().Unknown_Men_Data = std::move(rows); },
    [](auto& chart) {
      chart.Column("hp", &Unknown_Men_Struct::Hp)
          .Column("attack", &Unknown_Men_Struct::Damage)
          .Column("armor", &Unknown_Men_Struct::Armor)
          .Column("magicarmor", &Unknown_Men_Struct::Magic_armor)
          .Column("offering", &Unknown_Men_Struct::Offering)
          .Column("spinel", &Unknown_Men_Struct::Spinel)
          .Column("coverstone", &Unknown_Men_Struct::Coverstone)
          .Column("soulstone", &Unknown_Men_Struct::Soulstone)
          .Column("swordpaper", &Unknown_Men_Struct::Swordpaper)
          .Column("gold", &Unknown_Men_Struct::Gold)
          .Column("powder", &Unknown_Men_Struct::Powder);
    });

// --- Mine entrance ---

using MineMonster = MineState::MineMonster_Struct;

const ChartOf<MineMonster> kMine(
    "광산입구_v1",
    [] {
      // The floor number isn't used: a row follows from its stage alone, so only `kMineStages`
      // decides how steeply the mine rises.
      return Floors(2000, kMineStages, [](int, double stage) {
        return MineMonster{.Hp = HealthForHits(stage, kHits),
                           .Damage = BlowOf(stage, kBlow),
                           .Armor = ArmorAt(stage),
                           .Magic_armor = ArmorAt(stage)};
      });
    },
    [](auto rows) { GameManager::instance->contents->MineMonsters = std::move(rows); },
    [](auto& chart) {
      chart.Column("hp", &MineMonster::Hp)
          .Column("attack", &MineMonster::Damage)
          .Column("armor", &MineMonster::Armor)
          .Column("magicarmor", &MineMonster::Magic_armor)
          .Scaled(&MineMonster::Hp);
    });

// --- Altar of darkness ---

const ChartOf<DarknessMonster_Struct> kDarkness(
    "어둠의제단_v7",
    [] {
      // Floors 0 to 7 ask for job 1, and floors 48 and 49 for job 7. At floor 50 the job leaps to
      // 47, then rises by one every five floors up to 136 on floor 499.
      return Floors(500, kAltarStages, [](int floor, double stage) {
        // The later jobs ask for floors of this altar, so a floor may only ask for a job that can be had before it.
        const int job = floor < 50 ? 1 + floor / 8 : 47 + (floor - 50) / 5;
        // Two less in the power makes `Get_JobAttack` a hundredth of the job's base attack, and
        // the max keeps it from falling below 10^0 = 1. `Type` has to test for 25 first, because
        // such a floor also passes the test for five: floor 4 gives 1, floor 24 gives 2.
        return DarknessMonster_Struct{.Hp = HealthForHits(stage, kHits),
                                      .Damage = BlowOf(stage, kBlow),
                                      .Armor = ArmorAt(stage),
                                      .Magic_armor = ArmorAt(stage),
                                      .Get_JobAttack = FromPower(std::max(0.0, JobAttackPower(job) - 2)),
                                      .Condition = job,
                                      .JobPoint = 5 + floor / 20,
                                      .JobSKillInit = 1,
                                      .Type = floor % 25 == 24 ? 2
                                              : floor % 5 == 4 ? 1
                                                               : 0};
      });
    },
    [](auto rows) { Challenge().DarknessMonsters = std::move(rows); },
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
        // The order must match `RewardType`, which is the index into this array. The third amount
        // ignores `worth` and gains one every hundred floors, from 1 to 5.
        const int rewards[] = {AmountWorth(Reword::스피넬, worth), AmountWorth(Reword::용병의징표, worth),
                               1 + floor / 100};
        // The reward changes on every floor and the boss on every third, so nine floors run
        // through the nine pairs: floor 7 has `Type` 2 and `RewardType` 1.
        return SoldierSchoolMonster_Struct{.Hp = HealthForHits(stage, kHits),
                                           .Damage = BlowOf(stage, kBlow),
                                           .Armor = ArmorAt(stage),
                                           .Magic_armor = ArmorAt(stage),
                                           .Type = floor / 3 % 3,
                                           .RewardType = floor % 3,
                                           .Reward = rewards[floor % 3]};
      });
    },
    [](auto rows) { Challenge().SoldierSchoolMonsters = std::move(rows); },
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

const ChartOf<TestTowerMonster_Struct> kTower(
    "시험의탑_v1",
    [] {
      constexpr int kFloorsALevel = 10;
      // The floors count from 0 to 299, so the last one lands exactly on stage 8400. If the number
      // of floors changes, the second point has to move with it.
      constexpr Point kStages[] = {{0, 1180}, {299, 8400}};
      return Floors(300, kStages, [](int floor, double stage) {
        // Counts from 0 to 29, while the row counts level and floor from one: floor 299 becomes
        // level 30, floor 10.
        const int level = floor / kFloorsALevel;
        // A strike there is six hits of one percent each, whatever the technique.
        const double strike = std::log10(6 * 0.01) - TechniquePower(stage);
        // One percent for each level; the health below is cut by the same percentage.
        const int barrier = level;
        // The last factor of the health is 40 / 12 = 3.33 at level 0 and 3.33 * 71 / 100 = 2.37 at
        // level 29. It is worked out from left to right in reals. With brackets around `(100 -
        // barrier) / 100` the whole-number division would give 0 from level 1 on, and the
        // logarithm minus infinity.
        return TestTowerMonster_Struct{
            .Level = level + 1,
            .Floor = floor % kFloorsALevel + 1,
            .Hp = FromPower(BossHealthPower(stage) + strike + std::log10(kHits / 12 * (100 - barrier) / 100)),
            .Armor = ArmorAt(stage),
            .MagicArmor = ArmorAt(stage),
            .Damage = BlowOf(stage, kBlow),
            .Critical = 5 + level,
            .Evasion = 4 * level,
            .Barrior = barrier,
            .Element = floor % 4,
            .Element_Shame = 10 * (level + 1),
            .MainType = level % 4};
      });
    },
    [](auto rows) { Challenge().TestTowerMonsters = std::move(rows); },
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

// --- Swordsman path and the guild's occupation war ---

const ChartOf<SwordsmanMonster_Struct> kSwordsmanPath(
    "검사의길_v4",
    [] {
      // About 5.3 stages a floor up to floor 50 and about 8 after it. The last point lies one past
      // the last floor, 999, which comes out just under stage 8392.
      constexpr Point kStages[] = {{0, 500}, {50, 765}, {1000, 8400}};
      return Floors(1000, kStages, [](int, double stage) {
        // A strike there is six hits of as many percent as the technique's number, times five for each weapon tier.
        const double technique = std::pow(stage / 4, 2.0 / 3), tier = stage / 20;
        // At stage 500 the technique is 125^(2/3) = 25 and the tier is 25 too, so a strike is 6 *
        // 0.25 * 126 = 189, a power of about 2.28. Neither number is cut to a whole one, so health
        // rises without steps.
        const double strike = std::log10(6 * technique / 100 * (1 + 5 * tier)) - TechniquePower(stage);
        // Built like the tower's health, but with no barrier to allow for.
        return SwordsmanMonster_Struct{.Hp = FromPower(BossHealthPower(stage) + strike + std::log10(kHits / 12)),
                                       .Damage = BlowOf(stage, kBlow),
                                       .Armor = ArmorAt(stage),
                                       .MagicArmor = ArmorAt(stage)};
      });
    },
    [](auto rows) { Challenge().SwordsmanMonsters = std::move(rows); },
    [](auto& chart) {
      chart.Column("hp", &SwordsmanMonster_Struct::Hp)
          .Column("attack", &SwordsmanMonster_Struct::Damage)
          .Column("armor", &SwordsmanMonster_Struct::Armor)
          .Column("magicarmor", &SwordsmanMonster_Struct::MagicArmor);
    });

const ChartOf<SwordsmanMonster_Struct> kGuildWar(
    "길드점령전_v2",
    [] {
      // Floor 5 falls halfway between the first two points, at stage 1015. Floors 58 and 59 lie
      // past the last point and go on by 160 stages each, to 8460 and 8620.
      constexpr Point kStages[] = {{0, 530}, {10, 1500}, {24, 3010}, {37, 5100}, {57, 8300}};
      // The first monster of a step; each kill makes the next one stronger.
      return Floors(60, kStages, [](int, double stage) {
        // The health is a fifth of one mean hit. `Damage` isn't set, and this chart has no column
        // for it, although `kSwordsmanPath` uses the same struct with one.
        return SwordsmanMonster_Struct{
            .Hp = HealthForHits(stage, 0.2), .Armor = ArmorAt(stage), .MagicArmor = ArmorAt(stage)};
      });
    },
    [](auto rows) { Challenge().GuildWarMonsters = std::move(rows); },
    [](auto& chart) {
      chart.Column("hp", &SwordsmanMonster_Struct::Hp)
          .Column("armor", &SwordsmanMonster_Struct::Armor)
          .Column("magicarmor", &SwordsmanMonster_Struct::MagicArmor);
    });

// --- Sky island ---

const ChartOf<SkylandMonster_Struct> kSkyland(
    "하늘섬_v3",
    [] {
      // Subtracting log10(12) leaves each bird a twelfth of the boss's health, before the
      // technique's part comes off as well. The rows carry no armour. `Count` gains one every
      // twenty floors, from 2 to 11.
      return Floors(200, kSkylandStages, [](int floor, double stage) {
        // Two hundred birds come at once, and techniques don't count against them.
        return SkylandMonster_Struct{.Hp = FromPower(BossHealthPower(stage) - std::log10(12) - TechniquePower(stage)),
                                     .Damage = BlowOf(stage, kBlow),
                                     .Count = 2 + floor / 20};
      });
    },
    [](auto rows) { Challenge().SkylandMonsters = std::move(rows); },
    [](auto& chart) {
      chart.Column("hp", &SkylandMonster_Struct::Hp)
          .Column("attack", &SkylandMonster_Struct::Damage)
          .Column("count", &SkylandMonster_Struct::Count);
    });

// --- Teacher's teaching ---

const ChartOf<TeacherMonster_Struct> kTeacher(
    "스승의가르침_v1",
    [] {
      return Floors(50, kTeacherStages, [](int floor, double stage) {
        // `Condition` stays one job behind the job that the curve gives for this stage, so a
        // player who keeps to the plan already has it. Evasion rises by two a floor, from 0 to 98.
        return TeacherMonster_Struct{.Hp = HealthForHits(stage, kHits),
                                     .Damage = BlowOf(stage, kBlow),
                                     .Armor = ArmorAt(stage),
                                     .Magic_armor = ArmorAt(stage),
                                     .Evasion = 2 * floor,
                                     .Condition = Job(stage) - 1};
      });
    },
    [](auto rows) { Challenge().TeacherMonsters = std::move(rows); },
    [](auto& chart) {
      chart.Column("hp", &TeacherMonster_Struct::Hp)
          .Column("attack", &TeacherMonster_Struct::Damage)
          .Column("armor", &TeacherMonster_Struct::Armor)
          .Column("magicarmor", &TeacherMonster_Struct::Magic_armor)
          .Column("evasion", &TeacherMonster_Struct::Evasion)
          .Column("condition", &TeacherMonster_Struct::Condition);
    });

// --- Spirit forest ---

using ForestStage = SpiritForestState::Spirit_Forest_Info;

const ChartOf<ForestStage> kSpiritForest(
    "정령의숲_v3",
    [] {
      // Static because the inner lambda captures nothing: `std::min` and `std::clamp` take
      // `kBestGrade` by reference and `kBattles` is indexed at run time, which a plain local
      // constant wouldn't allow without a capture.
      static constexpr int kSubStages = 5, kBestGrade = Artifact::MaxRate - 1;
      // By sub-stage: 0 ten monsters, 1 a boss, 2 a boss who strikes back.
      static constexpr int kBattles[kSubStages] = {2, 0, 1, 0, 1};
      return Floors(150, kForestStages, [](int floor, double stage) {
        // Floor 7, for example, is main 1 and sub 2, which is a boss.
        const int main = floor / kSubStages, sub = floor % kSubStages, battle = kBattles[sub];
        // Three main floors, or fifteen rows, share a grade, so 150 rows run from grade 0 to 9;
        // `kBestGrade` caps what they hand out.
        const int grade = main / 3;
        // Each of ten monsters takes 4 mean hits, so together they need the same 40 as a boss. The
        // first sub-stage of a main floor gives one grade more, unless the best is reached.
        ForestStage row{.Main_Floor = main + 1,
                        .Sub_Floor = sub,
                        .Battle_Type = battle,
                        .HP = HealthForHits(stage, battle == 0 ? kHits / 10 : kHits),
                        .Attack = BlowOf(stage, kBlow),
                        .Armor = ArmorAt(stage),
                        .MagicArmor = ArmorAt(stage),
                        .First_Reward_Artifact = std::min(kBestGrade, grade + (sub == 0))};
        // A grade at 0 percent is a gift that every sweep brings.
        if (grade >= 3) row.Artifact_Types = {grade - 3}, row.Artifact_Probabilities = {0};
        // Runs from the best find to the worst, and the percentages add up to 100. The first
        // element names `std::pair` because the loop takes its type from it.
        for (const auto& [step, percent] : {std::pair(1, 2.f), {0, 18.f}, {-1, 80.f}}) {
          const int found = std::clamp(grade + step, 0, kBestGrade);
          // Clamping can turn neighbouring steps into the same grade. As the steps only fall,
          // equal grades come one after the other, so comparing with the last entry is enough to
          // merge them. Grade 0 yields grade 1 at 2 percent and grade 0 at 18 + 80 = 98.
          if (row.Artifact_Types.empty() || row.Artifact_Types.back() != found) {
            // The two lists are matched by position, so they must grow together.
            row.Artifact_Types.push_back(found);
            row.Artifact_Probabilities.push_back(0);
          }
          row.Artifact_Probabilities.back() += percent;
        }
        return row;
      });
    },
    [](auto rows) { GameManager::instance->artifact->Spirit_Forest_Infos = std::move(rows); },
    [](auto& chart) {
      chart.Column("main_floor", &ForestStage::Main_Floor)
          .Column("sub_floor", &ForestStage::Sub_Floor)
          .Column("battle_type", &ForestStage::Battle_Type)
          .Column("hp", &ForestStage::HP)
          .Column("attack", &ForestStage::Attack)
          .Column("armor", &ForestStage::Armor)
          .Column("magicarmor", &ForestStage::MagicArmor)
          .Column("flrst_reward", &ForestStage::First_Reward_Artifact)
          .template Column<JsonText>("sweep_index", &ForestStage::Artifact_Types)
          .template Column<JsonText>("sweep_percent", &ForestStage::Artifact_Probabilities)
          .Scaled(&ForestStage::HP)
          .Needs(1);
    });

// --- Stage ranking ---

const ChartOf<스테이지보상> kStageRanking(
    "스테이지_랭킹보상",
    [] {
      // The ranks are kept as text. Their ranges follow one another without gap or overlap, and
      // the last is open, so each rank from 1 on falls into exactly one row.
      return std::vector<스테이지보상>{
          {"1", Reword::스피넬, 300000},        {"2", Reword::스피넬, 250000},
          {"3", Reword::스피넬, 200000},        {"4 ~ 10", Reword::스피넬, 150000},
          {"11 ~ 50", Reword::스피넬, 100000},  {"51 ~ 100", Reword::스피넬, 70000},
          {"101 ~ 300", Reword::스피넬, 50000}, {"301 ~ 1000", Reword::스피넬, 30000},
          {"1001 ~", Reword::스피넬, 15000},
      };
    },
    [](auto rows) { GameManager::instance->contents->스테이지보상Data_List = std::move(rows); },
    [](auto& chart) {
      chart.Column("name", &스테이지보상::순위내용)
          .template Column<GoodsName>("item", &스테이지보상::reward)
          .Column("count", &스테이지보상::보상);
    });

}  // namespace
