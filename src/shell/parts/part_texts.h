#pragma once
#include "engine/base/texts.h"
#include "shell/texts_of.h"

// The shared parts stand in the screens of any table, so their own words have a table to themselves.
constexpr const char* kPartTexts = "공용";

inline constexpr TextsOf PartText{kPartTexts};
