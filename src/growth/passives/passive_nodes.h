#pragma once
#include "engine/base/property.h"

// One of the 24 passives, on which the points of the hero's levels are spent. A tier opens when the one before it is
// full; a branch stands beside the tiers.
struct PassiveNode {
  static constexpr int kBranch = 0;

  const char* name;  // also a key of the table 패시브
  const char* stat;  // by its name in other texts
  size_t position;   // in PlayerPassives
  int tier, maxCount;
  const char* opened_by = nullptr;  // of a branch
  int opened_at = 0;

  static std::span<const PassiveNode> All();  // as they are shown
  static const PassiveNode& Of(std::string_view name);

  engine::Property<int>& Level() const;
  bool IsFull() const { return Level() >= maxCount; }
  bool IsOpen() const;
  std::string ValueText(int level) const;

  // Spends up to so many points, as far as there are any and it takes them, and gives how many. It saves nothing.
  int ClickEvent(int amount) const;
};
