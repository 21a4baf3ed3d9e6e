#pragma once
#include "engine/property.h"

// The stat calculator: the slots that every growth system fills, and the formulas over them. Whoever fills a slot
// writes its whole present contribution; nothing here is saved.
class CalculateManager {
 public:
#define SLOT(type, name) type name{};
#include "player/stat_slots.inc"

  static constexpr int kSlots = 0
#define SLOT(type, name) +1
#include "player/stat_slots.inc"
      ;
  static_assert(kSlots == 881);

  // Calls `visit(name, slot)` for every slot.
  template <typename Visitor>
  void VisitSlots(Visitor&& visit) {
#define SLOT(type, name) visit(std::string_view(#name), name);
#include "player/stat_slots.inc"
  }
};
