#include "growth/relics/relic_tabs.h"

#include "player/player_info.h"
#include "shell/game_manager.h"

constexpr int kRelicsFromLevel = 35000;

void Info_IntensiveArtifact_Tab::Created() {
  may_select = [](int tab) { return tab != 2 || Game().playerInfo->swordsmanship_Level >= kRelicsFromLevel; };
  Info_Tab::Created();
}
