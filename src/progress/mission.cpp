#include "progress/mission.h"

Mission::Mission() {
  // Armour, pets, weapon traits, relics, smelteries, special swords, offerings, three that stay empty, and runes.
  for (const size_t missions : {8, 5, 14, 12, 9, 11, 22, 0, 0, 0, 4}) {
    adventureRoadMissions_.push_back({{}, std::vector<Missions>(missions)});
  }
}
