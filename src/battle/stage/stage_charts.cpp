#include "battle/stage/stage.h"
#include "player/exp_table.h"
#include "server/charts/chart.h"
#include "server/charts/curves.h"

namespace {

using namespace curves;

// In monsters. With more exp, the levels would come from the stages and not from the time that they take.
constexpr int kBossGold = 10, kBossExp = 2;

// What brings a hero the levels of a stage in its time.
double ExpOfAKill(int stage) {
  constexpr int kInTheFirstHour = 25, kWhileAway = 45, kLater = 58;  // kills a minute
  constexpr int kFirstBreak = 100, kFirstWeek = 1190;                // the stages that end them
  const int a_minute = stage <= kFirstBreak ? kInTheFirstHour : stage <= kFirstWeek ? kWhileAway : kLater;
  const double kills = a_minute * Minutes(stage);
  // The plan's leaps come from elsewhere.
  const double levels = std::min(HeroLevel(stage + 1) - HeroLevel(stage), std::min(3 + stage / 50.0, 55.0));
  const auto level_exp = static_cast<double>(Exp_Table(static_cast<int>(HeroLevel(stage))));
  return level_exp * levels / (kills * std::pow(10, OnLines(Hero().exp_bonus, stage)));
}

std::vector<Stage_MonsterInfo> MakeMonsters() {
  std::vector<Stage_MonsterInfo> rows(kStages);
  double exp = 1;
  for (int stage = 1; stage <= kStages; ++stage) {
    exp = std::max(exp, ExpOfAKill(stage));
    rows[stage - 1] = {
        .Health = FromPower(BossHealthPower(stage) - std::log10(kMonstersToABoss)),
        .Armor = ArmorAt(stage),
        .Gold_Type = stage < kPlatinumStage ? Monster_Gold_Type::골드 : Monster_Gold_Type::백금화,
        .Gold = FromPower(GoldPower(stage)),
        .Exp = Whole<uint64_t>(exp),
        .Bonus_Type = static_cast<Stage_Special>(stage % 10),
    };
  }
  return rows;
}

std::vector<Stage_MonsterInfo> MakeBosses() {
  std::vector<Stage_MonsterInfo> rows = MakeMonsters();
  for (int stage = 1; stage <= kStages; ++stage) {
    Stage_MonsterInfo& boss = rows[stage - 1];
    boss.Health = FromPower(BossHealthPower(stage));
    boss.Gold *= kBossGold;
    boss.Exp *= kBossExp;
    boss.CoverStone = 100 + 2 * stage;
    // Which lets the last relics open within the year, and leaves who has no gifts not too far behind.
    boss.Spinel = 20 + stage + Whole<int>(0.29 * std::pow(stage, 1.5));
    boss.Bonus_Type = Stage_Special::없음;
  }
  return rows;
}

void MonsterColumns(ChartOf<Stage_MonsterInfo>& chart) {
  chart.Column("hp", &Stage_MonsterInfo::Health)
      .Column("armor", &Stage_MonsterInfo::Armor)
      .Column("rewardtype", &Stage_MonsterInfo::Gold_Type)
      .Column("gold", &Stage_MonsterInfo::Gold)
      .Column("exp", &Stage_MonsterInfo::Exp);
}

const ChartOf<Stage_MonsterInfo> kMonsters(
    "일반몬스터_v6", MakeMonsters,
    [](auto rows) {
      Stage& stage = Game().Of<Stage>();
      stage.monsters = std::move(rows);
      stage.MaxStage = static_cast<int>(stage.monsters.size());
    },
    [](auto& chart) {
      MonsterColumns(chart);
      chart.Optional("type", &Stage_MonsterInfo::Bonus_Type).Needs(1);
    });

const ChartOf<Stage_MonsterInfo> kBosses(
    "보스몬스터_v6", MakeBosses, [](auto rows) { Game().Of<Stage>().Bossmonsters = std::move(rows); },
    [](auto& chart) {
      MonsterColumns(chart);
      chart.Column("spinel", &Stage_MonsterInfo::Spinel).Column("coverstone", &Stage_MonsterInfo::CoverStone).Needs(1);
    });

}  // namespace
