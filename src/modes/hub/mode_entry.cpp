#include "modes/hub/mode_entry.h"

#include "modes/hub/hub_tile.h"
#include "shell/game_manager.h"

bool EnterMode(const HubTile& mode, const std::string& scene, PaidAction entry) {
  if (Game().IsChangingScene()) return false;
  entry.conditions.insert(entry.conditions.begin(), {mode.IsOpen(), mode.Lock()});
  if (!entry.Run()) return false;
  Game().InStartFadeAnim(scene);
  ModeEntered(&mode);
  return true;
}
