#pragma once
#include "engine/property.h"

// The glyph artifacts, and the spirit forest's progress.
class Artifact {
 public:
};
