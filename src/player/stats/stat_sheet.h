#pragma once
#include "prelude.h"

class CalculateManager;

// One row of the stat sheet: a result of the stat calculator, or a stage of one.
struct StatRow {
  std::string_view name;  // the key of its label
  std::string (*text)(const CalculateManager& stats);
};

extern const std::array<StatRow, 113> kStatSheet;
