#include "growth/passives/passive_nodes.h"
#include "stand/late_player.h"

namespace {

// The third tier is begun, and some points are left.
const LateLines kPassives(LateTurn::Features, [](GameManager&) {
  for (const PassiveNode& node : PassiveNode::All()) node.ClickEvent(node.tier < 3 ? node.maxCount : 2'000);
});

}  // namespace
