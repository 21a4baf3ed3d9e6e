#include "progress/mission.h"

#include "shell/game_manager.h"
#include "shell/red_dot.h"

static bool MissionsDone() {
  return std::ranges::any_of(Game().mission->mission_,
                             [](const Missions& mission) { return mission.Current_progress >= mission.Max_Count; });
}
static const DotRule kDot("미션", MissionsDone, [](RedDot& dot) {
  for (Missions& mission : Game().mission->mission_) dot.Watch(mission.Current_progress);
});

int Mission::모험의길클리어개수가져오기() const {
  int cleared = 0;
  for (const AdventureRoadMissions& category : adventureRoadMissions_) {
    cleared += static_cast<int>(std::ranges::count_if(category.AdventureRoadMissionList, &Missions::IsClear));
  }
  return cleared;
}

Mission::Mission() {
  // Armour, pets, weapon traits, relics, smelteries, special swords, offerings, three that stay empty, and runes.
  for (const size_t missions : {8, 5, 14, 12, 9, 11, 22, 0, 0, 0, 4}) {
    adventureRoadMissions_.push_back({{}, std::vector<Missions>(missions)});
  }
}
