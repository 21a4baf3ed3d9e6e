#pragma once
#include "server/game_clock.h"

// Entries that a mode gives anew each day or week. It registers itself, in the mode's file:
//
//   const Allowance kTickets({.instant = [] { return &Arena().Init_Time; },
//                             .refill = [] { Arena().Enter_Ticket = Arena().PVE_Max_Enter_Count; }});
//
// The hub renews all of them when it opens; a mode's entry popup and its habit call `kTickets.Renew()`.
class Allowance {
 public:
  struct Row {
    engine::ServerTime* (*instant)();  // of the next renewal, which is stored with the entries
    void (*refill)();
    engine::ServerTime (*next)() = NextMidnight;    // the first one after now
    const char *log = nullptr, *log_key = nullptr;  // renewals with the same log share one entry
  };
  explicit Allowance(const Row& row);
  Allowance(const Allowance&) = delete;

  bool IsDue() const;
  // Renews and saves what is due. Where that is logged and the service is silent, the player is told and nothing
  // changes.
  void Renew() const { RenewTogether({this}); }
  static void RenewTogether(std::vector<const Allowance*> allowances);
  // The hub's way: also while the service is silent.
  static void EntryInit();

 private:
  using List = std::vector<const Allowance*>;
  static List Due(List allowances);
  static void Refill(const List& due);

  const Row row_;
};
