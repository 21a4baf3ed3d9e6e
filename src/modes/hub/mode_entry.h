#pragma once
#include "engine/base/signal.h"
#include "goods/paid_action.h"

class HubTile;

// Enters a mode's scene by a paid action, to which it adds the checks that all entries share and the fade:
//
//   return EnterMode(kTile, "Mine", {.conditions = {{floor < last, InfoType::보스최고층도달}}});
bool EnterMode(const HubTile& mode, const std::string& scene, PaidAction entry);
// Runs what leads to another scene. During a change of scenes it does nothing, so that neither a second tap nor a tap
// that would lead nowhere is paid for.
bool ChangeSceneBy(const PaidAction& action, const std::string& scene);
inline engine::Signal<const HubTile*> ModeEntered;
const HubTile* LastEntered();  // none before the first

// How `count` entries are paid: by the day's free ones as far as these go, and the rest by tickets.
struct EntrySplit {
  EntrySplit(int count, int free_left)
      : free(std::clamp(free_left, 0, std::max(count, 0))), tickets(std::max(count, 0) - free) {}
  int free, tickets;
};
