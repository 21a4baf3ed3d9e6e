#include "battle/stage/stage.h"
#include "engine/base/texts.h"
#include "player/exp_table.h"
#include "server/charts/chart.h"
#include "server/charts/curves.h"
#include "server/data_manager.h"

namespace {

using namespace curves;

// In monsters. With more exp, the levels would come from the stages and not from the time that they take.
constexpr int kBossGold = 10, kBossExp = 2;

// What brings a hero the levels of a stage in its time.
double ExpOfAKill(int stage) {
  constexpr int kInTheFirstHour = 25, kWhileAway = 45;  // kills a minute
  constexpr int kFirstBreak = 100;                      // the stage
  const double kills = (stage <= kFirstBreak ? kInTheFirstHour : kWhileAway) * Minutes(stage);
  // The plan's leaps come from elsewhere.
  const double levels = std::min(HeroLevel(stage + 1) - HeroLevel(stage), std::min(3 + stage / 50.0, 30.0));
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
    boss.Spinel = 20 + stage;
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
      Stage& stage = *GameManager::instance->stage;
      stage.monsters = std::move(rows);
      stage.MaxStage = static_cast<int>(stage.monsters.size());
    },
    [](auto& chart) {
      MonsterColumns(chart);
      chart.Optional("type", &Stage_MonsterInfo::Bonus_Type).Needs(1);
    });

const ChartOf<Stage_MonsterInfo> kBosses(
    "보스몬스터_v6", MakeBosses, [](auto rows) { GameManager::instance->stage->Bossmonsters = std::move(rows); },
    [](auto& chart) {
      MonsterColumns(chart);
      chart.Column("spinel", &Stage_MonsterInfo::Spinel).Column("coverstone", &Stage_MonsterInfo::CoverStone).Needs(1);
    });

// --- The walking mage ---

struct Line {
  std::string text;
};

const ChartOf<Line> kMage(
    "마법사대사",
    [] {
      constexpr std::pair<const char*, const char*> kLines[] = {
          {"지팡이가 무겁다고? 지혜의 무게란다.", "The staff is heavy? That is the weight of wisdom."},
          {"길을 잃은 게 아니야. 경치를 고르는 중이지.", "I'm not lost. I'm choosing the view."},
          {"슬라임은 데우면 안 된다네. 경험담이야.", "Never warm up a slime. I speak from experience."},
          {"어제의 스테이지보다 한 걸음만 더!", "One step further than yesterday's stage!"},
          {"자네 검에서 좋은 소리가 나는군.", "Your sword has a good ring to it."},
          {"무기는 실패할 때 가장 많이 배운다네.", "A weapon learns most when forging fails."},
          {"황금동굴의 황금은 따뜻하다던데, 만져 봤나?", "They say the cave's gold is warm. Have you touched it?"},
          {"쉬는 것도 수련이지. 나는 평생 수련했다네.", "Rest is training too. I have trained all my life."},
          {"내 모자? 열두 번째 모자야. 바람이 마법보다 세거든.", "My hat? The twelfth. The wind beats any spell."},
          {"보스가 나타나면 숨부터 쉬게. 다들 그걸 잊어.", "When a boss appears, breathe. Everyone forgets that."},
          {"어둠의 제단에서는 촛불을 끄지 말게.", "At the altar of darkness, leave the candles burning."},
          {"펫에게 오늘 고맙다고 했나?", "Have you thanked your pet today?"},
          {"비급은 찢어져도 뜻은 찢어지지 않는다네.", "Pages tear. What they teach does not."},
          {"하늘섬의 새들은 내 점심을 훔쳐 갔어!", "The birds of the sky island stole my lunch!"},
          {"유물은 닦을수록 옛날이야기를 해 준다네.", "Polish a relic and it tells you old stories."},
          {"순간이동? 걷는 게 건강에 좋아.", "Teleport? Walking is good for you."},
          {"저 구름, 어제도 저기 있었나?", "That cloud. Was it there yesterday?"},
          {"용병에게 진 빚은 제때 갚게나.", "Pay your mercenaries on time."},
          {"광산 깊은 곳에서 누가 노래를 부르더군.", "Somebody was singing deep down in the mine."},
          {"강한 자보다 꾸준한 자가 멀리 간다네.", "The strong go fast. The steady go far."},
          {"내 나이? 탑의 층수를 세어 보게.", "My age? Count the floors of the tower."},
          {"주문을 외웠는데… 방금 뭐였더라?", "I had a spell ready… now what was it?"},
          {"검사의 길은 곧지만 신발은 닳지.", "The swordsman's path is straight, but it wears out shoes."},
          {"다음에 만나면 자네가 나를 가르쳐 주게.", "Next time we meet, you teach me."},
      };
      std::vector<Line> rows;
      for (const auto& [ko, en] : kLines) rows.push_back({std::string(engine::Texts::Get().Either(ko, en))});
      return rows;
    },
    [](auto rows) {
      if (!DataManager::instance) return;
      auto& lines = DataManager::instance->법사대사리스트;
      lines.clear();
      for (Line& line : rows) lines.push_back(std::move(line.text));
    },
    [](auto& chart) { chart.Column("text", &Line::text); });

}  // namespace
