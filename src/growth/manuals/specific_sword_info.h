#pragma once
#include "prelude.h"

// The levels of the manual traits.
class Specific_SwordInfo {
 public:
  enum class SkillType { 선제공격, 전장의학살, 최후의저항 };
  // By tree, tier and node.
  using Levels = std::array<std::array<std::array<int, 1>, 3>, 3>;
  Levels SkillLevels{};
};
