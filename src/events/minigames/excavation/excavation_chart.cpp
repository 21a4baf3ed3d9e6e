#include "events/minigames/excavation/relic_excavation.h"
#include "goods/chart_goods.h"
#include "server/charts/chart.h"
#include "server/charts/curves.h"

// The start never asks for these: what is made here is what their records hold.
namespace {

using namespace curves;

// --- Relic excavation ---

using Find = RelicExcavation::RelicExcavationRewardChart;

const ChartOf<Find> kExcavation(
    "zu유물발굴_v1",
    [] {
      struct Kind {
        int space, success, most;  // as in the record
        Reword goods;
        double worth;
        float rate;
      };
      constexpr Kind kKinds[] = {
          // Treasures of three and of two cells; the last of each comes again and again.
          {3, 0, 1, Reword::스피넬, 300000, 0},
          {3, 0, 2, Reword::바친제물, 150000, 0},
          {3, 0, 3, Reword::홀리몰리뽑기티켓, 100000, 0},
          {3, 0, 0, Reword::스피넬, 40000, 0},
          {2, 0, 2, Reword::스피넬, 100000, 0},
          {2, 0, 3, Reword::찢어진비급서, 70000, 0},
          {2, 0, 4, Reword::용병의징표, 50000, 0},
          {2, 0, 0, Reword::영혼석, 20000, 0},
          // Cells with a part of a treasure, and empty ones.
          {1, 1, 0, Reword::스피넬, 15000, 30},
          {1, 1, 0, Reword::커버스톤, 15000, 25},
          {1, 1, 0, Reword::크리스탈, 15000, 25},
          {1, 1, 0, Reword::바친제물, 20000, 15},
          {1, 1, 0, Reword::황금열쇠, 30000, 5},
          {1, 0, 0, Reword::스피넬, 6000, 30},
          {1, 0, 0, Reword::영혼석, 6000, 30},
          {1, 0, 0, Reword::유물잔해, 6000, 25},
          {1, 0, 0, Reword::어빌리티석, 8000, 15},
      };
      std::vector<Find> rows;
      for (const Kind& kind : kKinds) {
        rows.push_back({.Index = static_cast<int>(rows.size()),
                        .Space = kind.space,
                        .IsSuccess = kind.success,
                        .TakeMaxCount = kind.most,
                        .Reward = kind.goods,
                        .ItemCount = AmountWorth(kind.goods, kind.worth),
                        .Rate = kind.rate});
      }
      return rows;
    },
    [](auto rows) { Game().Of<RelicExcavation>().RelicExcavationRewardChart_List = std::move(rows); },
    [](auto& chart) {
      chart.Column("Index", &Find::Index)
          .Column("RelicSpace", &Find::Space)
          .Column("Success", &Find::IsSuccess)
          .Column("Take", &Find::TakeMaxCount)
          .Column("Reward", &Find::Reward)
          .Column("Count", &Find::ItemCount)
          .Column("Rate", &Find::Rate)
          .AskedFor(Chart::Asked::Never);
    });

}  // namespace
