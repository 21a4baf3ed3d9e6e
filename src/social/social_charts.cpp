#include "goods/chart_goods.h"
#include "modes/challenges/challenge_rankings.h"
#include "server/charts/chart.h"
#include "shell/public_library.h"
#include "social/ranking_rewards.h"

namespace {

const RecordOf<RankingRewards> kRecord;

const ChartOf<스테이지보상> kStageRewards(
    "스테이지_랭킹보상",
    [] {
      std::vector<스테이지보상> rows;
      int above = 0;
      for (const auto& [last, paid] : StageRankingRewards()) {
        const int first = std::exchange(above, last) + 1;
        const char* ranks = last == std::numeric_limits<int>::max() ? "{0} ~" : first == last ? "{0}" : "{0} ~ {1}";
        rows.push_back({engine::Format(ranks, first, last), Publiclibrary::PostNameToReword(paid.item),
                        static_cast<int>(paid.count)});
      }
      return rows;
    },
    [](auto rows) { Game().Of<RankingRewards>().스테이지보상Data_List = std::move(rows); },
    [](auto& chart) {
      chart.Column("name", &스테이지보상::순위내용)
          .template Column<GoodsName>("item", &스테이지보상::reward)
          .Column("count", &스테이지보상::보상);
    });

}  // namespace
