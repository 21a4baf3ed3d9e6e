#pragma once
#include "events/bingo.h"
#include "events/candy_basket.h"
#include "events/cookie_house.h"
#include "events/event_missions.h"
#include "events/marble_board.h"
#include "events/mission_adventure.h"
#include "events/play_time.h"
#include "events/relic_excavation.h"

// The state of the season's small games and of its missions, put together from one struct each.
class MiniGame : public CookieHouse,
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
