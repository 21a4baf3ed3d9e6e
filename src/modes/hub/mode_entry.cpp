#include "modes/hub/mode_entry.h"

#include "modes/hub/hub_tile.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"

namespace {

struct Visit {
  const HubTile* last = nullptr;
  bool is_open = false;
};
const RecordOf<Visit> kRecord;

const OnMainScene kHasLeft([](engine::Component&) { EntryIsSpent(); });

}  // namespace

const HubTile* LastEntered() { return Game().Of<Visit>().last; }
bool EntryIsOpen(const HubTile& mode) { return Game().Of<Visit>().is_open && LastEntered() == &mode; }
void EntryIsSpent() { Game().Of<Visit>().is_open = false; }

bool EnterMode(const HubTile& mode, const std::string& scene, PaidAction entry) {
  if (Game().IsChangingScene()) return false;
  entry.conditions.insert(entry.conditions.begin(), {mode.IsOpen(), mode.Lock()});
  if (!entry.Run()) return false;
  Game().InStartFadeAnim(scene);
  Game().Of<Visit>() = {.last = &mode, .is_open = true};
  ModeEntered(&mode);
  return true;
}
