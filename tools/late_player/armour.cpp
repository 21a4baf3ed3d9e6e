#include "growth/armour/armour_piece.h"
#include "stand/late_player.h"

namespace {

const LateLines kArmour(LateTurn::Features, [](GameManager&) {
  constexpr struct {
    int level, stars, failures, transcendence;
  } kPieces[]{{200, 13, 42, 130}, {200, 20, 61, 60}, {200, 15, 20, 25}, {200, 8, 2, 5},
              {200, 3, 0, 0},     {200, 0, 0, 0},    {164, 0, 0, 0},    {0, 0, 0, 0}};
  for (const ArmorPiece& piece : ArmorPiece::All()) {
    const auto& owned = kPieces[piece.Index()];
    piece.Level() = owned.level;
    piece.Stars() = owned.stars;
    piece.Failures() = owned.failures;
    piece.Transcendence() = owned.transcendence;
  }
});

}  // namespace
