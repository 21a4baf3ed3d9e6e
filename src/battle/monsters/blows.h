#pragma once
#include "battle/monsters/creature.h"
#include "battle/strokes.h"

// How a whole body goes about a blow, in units and degrees: it winds up, comes down on the hero, and is back.
struct BlowMove {
  float back = 0.5f, up = 0, tilt = 14;       // wound up it has drawn back, left the ground and leans back
  float taller = 0.1f;                        // or ducks, below 0
  float way = 0.8f, lift = 0.25f, lean = 10;  // the blow itself
  float flat = 0;                             // it lands hard
  float turns = 0;                            // around itself
  int times = 1;
  float seconds = 0.35f;
};

struct BlowLook {
  BlowMove move;
  uint32_t color;  // 0 for that of its spell
  Hit hit;         // on the hero
};
const BlowLook& LookOf(Blow blow);
const BlowLook& LookOf(Spell spell);
