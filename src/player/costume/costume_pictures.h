#pragma once
#include "engine/drawing/painter.h"
#include "player/costume/costume.h"

// What the parts of a costume look like, by their numbers. Each number has a look of its own.
engine::Picture CostumePicture(Costume_Parts_Type part, int number);
engine::Picture HairBackPicture(int number);  // what of the hair lies behind the body
bool HasHat(int hair);                        // on which no helmet fits
engine::Picture SleevePicture(int number);    // of a top
