#include "events/minigames/candy/candy_basket.h"

#include "engine/base/random.h"
#include "server/tables/daily.h"
#include "server/tables/table.h"

namespace {

// The scores of the first season don't count any more.
bool RenewCandyBasket(CandyBasket& game) {
  if (game.CandyBasket_InitVersion > 0) return false;
  game.CandyBasket_InitVersion = 1;
  game.CandyBasket_RankingScore = 0;
  game.CandyBasket_InitTime = StartOfToday();
  game.CandyBasket_Initialization = true;
  game.CandyBasket_DrawCount = 0;
  return true;
}

const TableOf<CandyBasket> kTable("CandyBasket_1", [](TableOf<CandyBasket>& table) {
  table.Column<JsonText>("CandyBasket_Items", &CandyBasket::CandyBasket_Items, &CandyBasket::CandyBasket_Random_Items)
      .AtLeast(0)
      .Column("CandyBasket_RankingScore", &CandyBasket::CandyBasket_RankingScore)
      .AtLeast(0)
      .Column<DayEnd>("CandyBasket_InitTime", &CandyBasket::CandyBasket_InitTime, StartOfToday)
      .Column("CandyBasket_Initialization", &CandyBasket::CandyBasket_Initialization)
      .Column("CandyBasket_DrawCount", &CandyBasket::CandyBasket_DrawCount)
      .AtLeast(0)
      .Column("CandyBasket_InitVersion", &CandyBasket::CandyBasket_InitVersion)
      .Created([](CandyBasket& game) { RenewCandyBasket(game); })
      .AfterRead([](CandyBasket& game, const Json&) { return RenewCandyBasket(game); });
});

}  // namespace

std::array<CandyBasket::CandyBasket_Item, 8> CandyBasket::CandyBasket_Random_Items() {
  constexpr int kKinds = std::to_underlying(CandyBasket_RewardType::각성촉진제) + 1;
  constexpr int kLeastPoints = 100, kMostPoints = 599;
  std::array<CandyBasket_Item, CandyBasket_Items_MaxCount> items;
  for (CandyBasket_Item& item : items) {
    item = {static_cast<CandyBasket_RewardType>(engine::Chance("candy basket").Range(0, kKinds)),
            engine::Chance("candy basket").Range(kLeastPoints, kMostPoints + 1)};
  }
  return items;
}
