#pragma once
#include "engine/objects/object.h"

// Looks after the main scene while it lasts: what the player is asked at its start, and who else walks through it.
// Features join it by `OnMainScene`.
class MainManager : public engine::Component {
 public:
  void Created() override;
  void Started() override;
};
