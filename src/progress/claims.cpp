#include "progress/claims.h"

#include "goods/goods_lists.h"
#include "server/game_clock.h"
#include "shell/red_dot.h"

int DaysSince(engine::ServerTime start) {
  constexpr double kDay = 24 * 60 * 60;
  return std::max(static_cast<int>((Now() - start) / kDay), 0);
}

void FollowClaims(RedDot& dot) { dot.Watch(RewardClaimed); }

void TellClaimed(std::span<const _Reword_Item> goods) {
  TellReward(goods);
  RewardClaimed();
}
