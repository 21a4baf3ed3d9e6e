#include "events/minigames/relic_excavation.h"

#include "engine/base/random.h"

void RelicExcavation::RelicExcavationStatus_Init() {
  for (int cell = 0; cell < 16; ++cell) RelicExcavationStatus_List[cell] = {cell, false, 0};
  RelicExcavationTreasureStatus_List.clear();
  RelicExcavationTreasure_Add(3, engine::Chance().Range(1, 3));
  const int first = engine::Chance().Range(3, 7);
  int second = first;
  while (second == first) second = engine::Chance().Range(3, 7);
  RelicExcavationTreasure_Add(2, first);
  RelicExcavationTreasure_Add(2, second);
}

void RelicExcavation::RelicExcavationTreasure_Add(int space, int relic_value) {
  RelicExcavationTreasureStatus treasure{relic_value, space, 0, 0, std::vector<int>(space)};
  const auto is_free = [&](int cell) { return RelicExcavationStatus_List[cell].RelicValue == 0; };
  do {
    const int x = engine::Chance().Range(0, 4);
    const int y = engine::Chance().Range(0, 4);
    const bool vertical = engine::Chance().Range(0, 2) == 1;
    // Down or right where there is no room for it on the other side.
    const bool onward = (vertical ? y : x) < space - 1;
    treasure.Shape = (vertical ? 0 : 1) + (onward ? 2 : 0);
    treasure.Position = x + 4 * y;
    const int step = (vertical ? 4 : 1) * (onward ? 1 : -1);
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
