#pragma once
#include "engine/base/property.h"
#include "engine/objects/time.h"

// The forgotten sanctuary: its entry, the best result, and the shop for exploit points.
class ForgottenSanctuary {
 public:
  static constexpr int MaxEntryCount = 1;

  engine::Property<int> Exploit;
  engine::Property<int64_t> DamageUnit;  // the best score
  engine::Property<int> EntryCount;
  engine::ServerTime InitTime;
  engine::Property<int> CoverStoneExchange;
  engine::Property<int> CrystalExchange;
  engine::Property<int> GD_TicketExchange;
  engine::Property<int> TC_TicketExchange;
  engine::ServerTime ShopInitTime;
};
