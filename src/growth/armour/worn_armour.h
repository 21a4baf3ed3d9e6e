#pragma once
#include "engine/drawing/painter.h"

enum class 방어구종류;

// The armour that is seen on a hero: a shield on his arm, and a helmet that leaves his face free.
struct WornArmour {
  engine::Picture shield, helmet;  // none before a piece's first level

  static WornArmour Of(const std::function<int(방어구종류)>& level);
};
