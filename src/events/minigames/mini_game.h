#pragma once
#include "events/event_missions.h"
#include "events/minigames/bingo.h"
#include "events/minigames/candy_basket.h"
#include "events/minigames/cookie_house.h"
#include "events/minigames/marble_board.h"
#include "events/minigames/relic_excavation.h"
#include "events/minigames/rock_paper_scissors.h"
#include "events/mission_adventure.h"
#include "events/play_time.h"

// The state of the season's small games and of its missions, put together from one struct each.
class MiniGame : public RockPaperScissors,
                 public CookieHouse,
                 public CandyBasket,
                 public Bingo,
                 public EventMissions,
                 public MissionAdventure,
                 public PlayTimeRewards,
                 public RelicExcavation,
                 public MarbleBoard {
 public:
  engine::Property<int> FallenLeafBasket;
};
