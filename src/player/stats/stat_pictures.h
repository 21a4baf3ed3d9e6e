#pragma once
#include "engine/drawing/painter.h"

// The one picture of each stat, by its name in the texts; an error for a stat that has none. What is enhanced, awakened
// or transcended has that of the stat itself, with a chevron more each time.
engine::Picture StatPicture(std::string_view stat);
