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

bool EnterMode(const HubTile& mode, const std::string& scene, PaidAction entry) {
  if (Game().IsChangingScene()) return false;
  entry.conditions.insert(entry.conditions.begin(), {mode.IsOpen(), mode.Lock()});
  if (!entry.Run()) return false;
  Game().InStartFadeAnim(scene);
  Game().Of<Visit>().last = &mode;
  ModeEntered(&mode);
  return true;
}
