#include "goods/chart_goods.h"
#include "server/charts/chart.h"
#include "social/ranking_rewards.h"

namespace {

const ChartOf<스테이지보상> kStageRanking(
    "스테이지_랭킹보상",
    [] {
      return std::vector<스테이지보상>{
          {"1", Reword::스피넬, 300000},        {"2", Reword::스피넬, 250000},
          {"3", Reword::스피넬, 200000},        {"4 ~ 10", Reword::스피넬, 150000},
          {"11 ~ 50", Reword::스피넬, 100000},  {"51 ~ 100", Reword::스피넬, 70000},
          {"101 ~ 300", Reword::스피넬, 50000}, {"301 ~ 1000", Reword::스피넬, 30000},
          {"1001 ~", Reword::스피넬, 15000},
      };
    },
    [](auto rows) { Game().Of<RankingRewards>().스테이지보상Data_List = std::move(rows); },
    [](auto& chart) {
      chart.Column("name", &스테이지보상::순위내용)
          .template Column<GoodsName>("item", &스테이지보상::reward)
          .Column("count", &스테이지보상::보상);
    });

}  // namespace
