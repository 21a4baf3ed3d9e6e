#pragma once
#include "shell/texts_of.h"

// What is told while the game connects, loads and saves.
inline constexpr TextsOf LoadingText{LocalTableType::Scene_로딩화면};
