#include "goods/goods_kinds.h"
#include "player/player_info.h"
#include "stand/late_player.h"

namespace {

// Enough for any price, and far enough from the limits that every gain still shows.
const LateLines kGoods(LateTurn::Hero, [](GameManager& game) {
  for (const GoodsKind& kind : GoodsKind::All()) {
    kind.WithAmount([](auto& amount) { amount = 10'000'000; });
  }
  PlayerInfo& player = game.Of<PlayerInfo>();
  player.gold = engine::Power(10, 185);
  player.platinum = engine::Power(10, 15);
  player.SoulStone = engine::Power(10, 12);
});

}  // namespace
