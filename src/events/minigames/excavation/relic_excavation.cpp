#include "events/minigames/excavation/relic_excavation.h"

#include "engine/base/random.h"
#include "server/tables/table.h"

namespace {

const TableOf<RelicExcavation> kTable("RelicExcavation", [](TableOf<RelicExcavation>& table) {
  const auto keep = [](auto&) {};
  constexpr int kLastCell = 15;  // a treasure's kind, size and direction are smaller numbers
  table.Column<JsonTexts>("ExcavationBoard", &RelicExcavation::RelicExcavationStatus_List, keep)
      .Within(0, kLastCell)
      .Column<JsonTexts>("TreasureBoard", &RelicExcavation::RelicExcavationTreasureStatus_List, keep)
      .Within(0, kLastCell)
      .Column<FullLength<JsonTexts>>("TakeList", &RelicExcavation::RelicExcavationTreasureGainStatus_List,
                                     [](auto&) { Game().Of<RelicExcavation>().RelicExcavationTreasureGain_Init(); })
      .AtLeast(0)
      .Created([](RelicExcavation& game) { game.RelicExcavationStatus_Init(); })
      .AfterRead([](RelicExcavation& game, const Json& row) {
        // The treasures lie in the board's cells, so a new board brings its own.
        if (!row.contains("ExcavationBoard")) game.RelicExcavationStatus_Init();
      });
});

}  // namespace

// The kinds of treasure that cover three cells, and two: from the first up to the one before the second.
constexpr int S3 = 1, Max3 = 3, S2 = 3, Max2 = 7;

void RelicExcavation::RelicExcavationStatus_Init() {
  for (int cell = 0; cell < kDigCells; ++cell) RelicExcavationStatus_List[cell] = {cell, false, 0};
  RelicExcavationTreasureStatus_List.clear();
  RelicExcavationTreasure_Add(3, engine::Chance("relic excavation").Range(S3, Max3));
  const int first = engine::Chance("relic excavation").Range(S2, Max2);
  int second = first;
  while (second == first) second = engine::Chance("relic excavation").Range(S2, Max2);
  RelicExcavationTreasure_Add(2, first);
  RelicExcavationTreasure_Add(2, second);
}

void RelicExcavation::RelicExcavationTreasure_Add(int space, int relic_value) {
  RelicExcavationTreasureStatus treasure{relic_value, space, 0, 0, std::vector<int>(space)};
  const auto is_free = [&](int cell) { return RelicExcavationStatus_List[cell].RelicValue == 0; };
  do {
    const int x = engine::Chance("relic excavation").Range(0, kDigSide);
    const int y = engine::Chance("relic excavation").Range(0, kDigSide);
    const bool vertical = engine::Chance("relic excavation").Range(0, 2) == 1;
    // Down or right where there is no room for it on the other side.
    const bool onward = (vertical ? y : x) < space - 1;
    treasure.Shape = (vertical ? 0 : 1) + (onward ? 2 : 0);
    treasure.Position = x + kDigSide * y;
    const int step = (vertical ? kDigSide : 1) * (onward ? 1 : -1);
    for (int i = 0; i < space; ++i) treasure.SpaceIndices[i] = treasure.Position + i * step;
  } while (!std::ranges::all_of(treasure.SpaceIndices, is_free));
  for (const int cell : treasure.SpaceIndices) RelicExcavationStatus_List[cell].RelicValue = relic_value;
  RelicExcavationTreasureStatus_List.push_back(std::move(treasure));
}

void RelicExcavation::RelicExcavationTreasureGain_Init() {
  RelicExcavationTreasureGainStatus_List.clear();
  for (const auto& reward : RelicExcavationRewardChart_List) {
    RelicExcavationTreasureGainStatus_List.push_back({reward.Index, 0});
  }
}
