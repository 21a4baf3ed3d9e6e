#pragma once
#include "battle/hero/swings.h"
#include "battle/strokes.h"
#include "growth/mercenaries/soldier_type.h"

// How each of the sixteen strikes.
struct SoldierStrike {
  Swing swing;
  Hit hit;
};
struct SoldierStrikes {
  SoldierStrike first, second, skill;  // his two swings in turn
  bool gathers = false;                // his swings hit nobody: what they show is around himself
};
const SoldierStrikes& StrikesOf(SoldierType soldier);  // throws for nobody

RigPose StrikePose(const SoldierStrike& strike, float share);                               // where he stands
HitEffect HitOf(const SoldierStrike& strike, SoldierType soldier, engine::Object& parent);  // in his colour
