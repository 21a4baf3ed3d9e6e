#pragma once
#include "engine/widgets/ui.h"
#include "goods/reword.h"

// What goods are good for, and where they come from. Empty for those that the guide leaves to their own screens.
struct GoodsNote {
  std::string use, source;
};
GoodsNote AboutGoods(Reword kind);

// The goods bar: what the player has of the goods that he pinned, up to nine and in the main scene only, and the
// button that opens the guide.
void GoodsBar(engine::Ui& ui, const engine::Box& box = {.height = 44, .grow = 1});
