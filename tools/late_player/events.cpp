#include "events/event.h"
#include "events/event_missions.h"
#include "events/letter_collection.h"
#include "events/mission_adventure.h"
#include "events/play_time.h"
#include "server/game_clock.h"
#include "stand/late_player.h"

namespace {

// He is in the middle of the season, and short of one letter.
const LateLines kEvents(LateTurn::Features, [](GameManager& game) {
  LetterCollection& letters = game.Of<LetterCollection>();
  std::ranges::copy(std::array{1250, 980, 35, 2400, 760, 1100}, letters.Event_Collection.begin());
  std::ranges::copy(std::array{6, 0, 3, 12, 0, 9}, letters.Event_CostReduction.begin());

  game.Of<Event>().Event_ExChange_Coverstone = 2;
  game.Of<Event>().Event_ExChange_Offering = 5;  // sold out

  EventMissions& day = game.Of<EventMissions>();
  day.MissionsResetTime = NextMidnight();
  std::ranges::copy(std::array{1, 5200, 1, 0, 0}, day.ClearedEventMissionsCount.begin());
  day.ClearedEventMissions[0] = true;

  MissionAdventure& adventure = game.Of<MissionAdventure>();
  adventure.현재단계 = 12;
  adventure.MissionAdvanture_CurrentCount = {3, 20, 0, 4, 0, 0, 900, 840, 840};

  PlayTimeRewards& time = game.Of<PlayTimeRewards>();
  time.접속누적시간 = 1000;
  for (const size_t step : {0, 2, 4}) time.접속보상수령목록.at(step) = true;
});

}  // namespace
