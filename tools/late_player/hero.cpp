#include "battle/stage/stage.h"
#include "player/player_info.h"
#include "player/stats/stat_shop.h"
#include "stand/late_player.h"

namespace {

const LateLines kLevel(LateTurn::Hero, [](GameManager& game) {
  game.playerInfo->swordsmanship_Level = 100'000;
  game.playerInfo->exp = game.playerInfo->MaxExp / 3;
  game.playerInfo->Get_Passive_Point();
});

// Where a player of that level stands; platinum is paid there.
const LateLines kStage(LateTurn::Hero, [](GameManager& game) {
  game.stage->current_Stage = 5'005;
  game.stage->Select_Stage = 5'005;
});

// All rows are open, and those that cost platinum have something left to buy.
const LateLines kStats(LateTurn::Hero, [](GameManager& game) {
  for (const StatShopRow& row : StatShop()) {
    *game.playerStat.*row.level = row.paid_in == &PlayerGoods::platinum ? row.most / 2 : row.most;
  }
});

}  // namespace
