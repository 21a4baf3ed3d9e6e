#pragma once
#include "engine/format.h"

class CalculateManager;

// One row of the stat sheet: a result of the stat calculator, or a stage of one.
struct StatRow {
  enum class Style {
    kUnits,  // its whole part in short units
    kUnitsPercent,
    kNumber,  // two decimals below 100, and none from there on
    kPercent,
    kPlain,
  };

  std::string_view name;  // the key of its label
  engine::Argument (*value)(const CalculateManager& stats);
  Style style;

  std::string Text(const CalculateManager& stats) const;
};

extern const std::array<StatRow, 113> kStatSheet;
