#include "modes/challenges/challenge_rankings.h"

#include "battle/stage/stage.h"
#include "engine/base/log.h"
#include "modes/challenges/challenge_stage.h"
#include "server/data_manager.h"
#include "server/rankings.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"

using backend::Ranking;
using backend::Season;

namespace {

constexpr double kPostStageEvery = 300, kReadTowerRankEvery = 600;  // seconds

const RankingEntry kStage([] {
  return Ranking{.id = kStageRanking,
                 .score = "current_Stage",
                 .extra = {"GD_MaxDamage"},
                 .season = Season::Week,
                 .mail = "스테이지 랭킹 보상",
                 .rewards = StageRankingRewards()};
});
const RankingEntry kTower([] {
  return Ranking{
      .id = kTestTowerRanking, .score = "TestTower_Floor_10", .extra = {"TestTower_ClearTime"}, .season = Season::Week};
});
const RankingEntry kPath([] {
  return Ranking{
      .id = kSwordsmanRanking, .score = "Swordsman_Floor", .extra = {"Swordsman_ClearTime"}, .season = Season::Week};
});

// What was last posted with success. A new week's ranking lacks it, so it counts only for its own week.
struct Posted {
  int 이전스테이지랭킹저장 = 0;
  engine::ServerTime week_end;
};

void Stage_DataSave(const std::shared_ptr<Posted>& posted) {
  DataManager& data = *DataManager::instance;
  const Posted now{Game().stage->current_Stage, DataManager::Get_Init_Monday_12AM_ServerTime()};
  const bool known = posted->이전스테이지랭킹저장 >= now.이전스테이지랭킹저장 && posted->week_end == now.week_end;
  if (known || IsMondayLockout()) return;
  // A post writes these into the player's row too, so they have to be what the row keeps.
  const Json columns{{"current_Stage", now.이전스테이지랭킹저장}, {"GD_MaxDamage", ToJson(Game().stage->GD_Maxdamage)}};
  data.session().Send(backend::PostScore(kStageRanking, "Stage", data.Indate(TableList::Stage), columns),
                      [posted, now](const backend::Answer& answer) {
                        if (!answer.Success()) return engine::Log("서버저장 실패");
                        *posted = now;
                      });
}

const AfterLoad kTimers([] {
  DataManager::instance->Every(kPostStageEvery, [posted = std::make_shared<Posted>()] { Stage_DataSave(posted); });
  DataManager::instance->Every(kReadTowerRankEvery, 시험의탑_랭킹불러오기);
  시험의탑_랭킹불러오기();
});

}  // namespace

std::vector<Ranking::Reward> StageRankingRewards() {
  const auto spinel = [](int last_rank, int count) { return Ranking::Reward{last_rank, {"spinel", count}}; };
  return {spinel(1, 300000),  spinel(2, 250000),   spinel(3, 200000),
          spinel(10, 150000), spinel(50, 100000),  spinel(100, 70000),
          spinel(300, 50000), spinel(1000, 30000), spinel(std::numeric_limits<int>::max(), 15000)};
}

bool IsMondayLockout() {
  constexpr int kMonday = 1, kOpensAt = 9;
  const engine::ServerTime now = DataManager::Now();
  return now.DayOfWeek() == kMonday && now.Hour() < kOpensAt;
}

void 시험의탑_랭킹불러오기() {
  DataManager::instance->session().Send(backend::OwnRank(kTestTowerRanking), [](const backend::Answer& answer) {
    constexpr int kUnranked = 404;
    if (!answer.Success() && answer.status != kUnranked) return;
    Game().challengeStage->시험의탑_CurrentRank = answer.Rows().empty() ? 0 : answer.Rows()[0].value("rank", 0);
  });
}
