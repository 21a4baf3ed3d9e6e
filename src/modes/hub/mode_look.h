#pragma once
#include "battle/scenery.h"

// What a mode is known by: on its tile, in its popups and in its scene.
struct ModeLook {
  Place place;
  const char* picture;  // its opponent
  engine::Color color;  // a bright one
};
