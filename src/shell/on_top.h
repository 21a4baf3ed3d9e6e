#pragma once
#include "engine/widgets/second_tap.h"
#include "engine/widgets/widgets.h"

// The buttons that the keys press, and to which the quests' finger points.

bool CanBeTapped(engine::Button& button);  // nothing lies over it
bool IsInSight(engine::Object& object);    // a finger would reach its middle
// The list that he has to move first, as the object lies on its edge or beyond; none where that is no help.
engine::Scroll* ListToMove(engine::Object& object);

// Of what lies on top; none where that can't be left now. An OK is a golden one that just closes its window, which the
// end of a run is more than.
engine::Button* FindWayOut(bool is_ok = false);
