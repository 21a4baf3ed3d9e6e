#include "events/minigames/mini_game.h"
#include "stand/late_player.h"

namespace {

const LateLines kMinigames(LateTurn::Features, [](GameManager& game) {
  using enum CookieHouse::CookieHouseBreaking_Buff_Type;
  MiniGame& games = *game.miniGame;
  games.Event_RockPaperScissors_Info = "GG!";
  games.Event_CookieHouseBreaking_Buff_Types = {크리스탈, 크리스탈, 경험치, 경험치, 유물잔해, 찢어진비급서};
  games.Event_CookieHouseBreaking_Buffs = {1.95f, 1.8f, 39, 36.5f, 0.6f, 1.1f};
  games.FinishesCount = 12;

  for (const int cell : {0, 1, 2, 3, 4, 6, 12, 18, 21}) games.Bingo_ClearList[cell] = 1;
  for (const int cell : games.RelicExcavationTreasureStatus_List.back().SpaceIndices) {
    games.RelicExcavationStatus_List[cell].IsOpen = true;
  }
});

}  // namespace
