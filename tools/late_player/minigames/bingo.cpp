#include "events/minigames/bingo/bingo.h"

#include "stand/late_player.h"

namespace {

const LateLines kBingo(LateTurn::Features, [](GameManager& game) {
  for (const int cell : {0, 1, 2, 3, 4, 6, 12, 18, 21}) game.Of<Bingo>().Bingo_ClearList[cell] = 1;
});

}  // namespace
