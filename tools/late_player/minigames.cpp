#include "events/minigames/bingo/bingo.h"
#include "events/minigames/cookie/cookie_house.h"
#include "events/minigames/excavation/relic_excavation.h"
#include "events/minigames/marble/marble_board.h"
#include "events/minigames/rps/rock_paper_scissors.h"
#include "stand/late_player.h"

namespace {

const LateLines kMinigames(LateTurn::Features, [](GameManager& game) {
  using enum CookieHouse::CookieHouseBreaking_Buff_Type;
  game.Of<RockPaperScissors>().Event_RockPaperScissors_Info = "GG!";
  CookieHouse& cookies = game.Of<CookieHouse>();
  cookies.Event_CookieHouseBreaking_Buff_Types = {크리스탈, 크리스탈, 경험치, 경험치, 유물잔해, 찢어진비급서};
  cookies.Event_CookieHouseBreaking_Buffs = {1.95f, 1.8f, 39, 36.5f, 0.6f, 1.1f};
  game.Of<MarbleBoard>().FinishesCount = 12;

  for (const int cell : {0, 1, 2, 3, 4, 6, 12, 18, 21}) game.Of<Bingo>().Bingo_ClearList[cell] = 1;
  RelicExcavation& digging = game.Of<RelicExcavation>();
  for (const int cell : digging.RelicExcavationTreasureStatus_List.back().SpaceIndices) {
    digging.RelicExcavationStatus_List[cell].IsOpen = true;
  }
});

}  // namespace
