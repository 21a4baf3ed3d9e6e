#include "battle/stage/stage.h"
#include "growth/potential/potential.h"
#include "growth/potential/potential_actions.h"
#include "player/player_info.h"
#include "player/stats/stat_shop.h"
#include "stand/late_player.h"

namespace {

const LateLines kLevel(LateTurn::Hero, [](GameManager& game) {
  game.Of<PlayerInfo>().swordsmanship_Level = kPotentialLevel;  // the last thing that a level opens
  game.Of<PlayerInfo>().exp = game.Of<PlayerInfo>().MaxExp / 3;
  game.Of<PlayerInfo>().Get_Passive_Point();
});

// Where a player of that level stands; platinum is paid there.
const LateLines kStage(LateTurn::Hero, [](GameManager& game) {
  game.Of<Stage>().current_Stage = 5'005;
  game.Of<Stage>().Select_Stage = 5'005;
});

// All rows are open, and those that cost platinum have something left to buy.
const LateLines kStats(LateTurn::Hero, [](GameManager& game) {
  for (const StatShopRow& row : StatShop()) {
    game.Of<PlayerStat>().*row.level = row.paid_in == &PlayerGoods::platinum ? row.most / 2 : row.most;
  }
});

// One stat is at its limit, and the next awakening is a few levels away.
const LateLines kPotential(LateTurn::Hero, [](GameManager& game) {
  game.Of<Potential>().잠재능력각성단계 = 2;
  constexpr std::array kLevels{30, 28, 26, 27, 24, 21, 25};
  for (size_t i = 0; i < kLevels.size(); ++i) game.Of<Potential>().잠재능력_강화단계들.at(i) = kLevels[i];
});

// The collections of the stages behind him are begun, and every third can be claimed.
const LateLines kCollections(LateTurn::Hero, [](GameManager& game) {
  for (size_t i = 0; i < 26; ++i) {
    game.Of<PlayerInfo>().Collections_Index[i] = PlayerInfo::Collections_MaxCount[i] * (i % 3 == 1 ? 9 : 3) / 4;
  }
});

}  // namespace
