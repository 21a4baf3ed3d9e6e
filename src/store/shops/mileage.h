#pragma once
#include "store/counters.h"

// What mileage buys, each only so many times a week.
struct MileageEntry {
  Reword 재화;
  int price, amount;  // of one exchange
  int MaxCount;
  engine::Property<int> Mileage_Store::* counter;

  static const MileageEntry& Of(Reword kind);  // throws for goods that aren't sold

  engine::Property<int>& Made() const;
  int Left() const { return std::max(0, MaxCount - std::max(0, *Made())); }
  PaidAction Exchange(int count) const;
};

namespace engine {
class Ui;
}
void MileageEntries(engine::Ui& ui);  // the shop's page
