#include "modes/hub/mode_entry.h"

#include "modes/hub/hub_tile.h"
#include "shell/game_manager.h"

namespace {

struct Visit {
  const HubTile* last = nullptr;
};
const RecordOf<Visit> kRecord;

}  // namespace

const HubTile* LastEntered() { return Game().Of<Visit>().last; }

bool ChangeSceneBy(const PaidAction& action, const std::string& scene) {
  if (Game().IsChangingScene() || !action.Run()) return false;
  Game().InStartFadeAnim(scene);
  return true;
}

bool EnterMode(const HubTile& mode, const std::string& scene, PaidAction entry) {
  entry.conditions.insert(entry.conditions.begin(), {mode.IsOpen(), mode.Lock()});
  if (!ChangeSceneBy(entry, scene)) return false;
  Game().Of<Visit>().last = &mode;
  ModeEntered(&mode);
  return true;
}
