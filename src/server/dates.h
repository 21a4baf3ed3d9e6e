#pragma once
#include "engine/base/property.h"
#include "engine/objects/time.h"

// What is there only for a time. A sale that ends with a season has no row of its own.
enum class Dated {
  Season,
  SecondSeason,

  GuildBattle,

  IAP_Event_Package_2nd_Special_1,
  IAP_Event_Package_2nd_Special_2,
  IAP_Event_Package_2nd_Special_3,
  IAP_Event_SummerSale,
  IAP_Event_SuperSale,
  IAP_Event_Package_AutumnRadu,
  IAP_Event_Package_Limit_1,
  IAP_Event_Package_Limit_2,
  IAP_Event_Package_Limit_3,
  IAP_Event_Package_Sale_2,
  IAP_Event_Package_Summer_1,
  IAP_Event_Package_Summer_2,
  IAP_Event_Package_Adventurer,
  IAP_Event_FamilyMonth_Growth_Package,
  IAP_Event_ExpBoost,

  // While one of these is open, its costumes are not sold for spinel.
  봄맞이이벤트,
  어린이날이벤트,
  호국보훈의날이벤트,
  크리스마스이벤트,
};

// When something is there, in server time. Without dates it is open, and ends with whichever month is running.
struct Period {
  std::optional<engine::ServerTime> begin = std::nullopt, end = std::nullopt;
  bool closed = false;
  bool yearly = false;  // on the same days of every year, which both dates name

  // The date to show.
  engine::ServerTime End() const;
  // At the instant of its end it is neither: a sale has stopped, while a season's drops still fall.
  bool IsOpen() const;
  bool IsOver() const;

 private:
  Period ThisYear() const;
};

// The dates of seasons, sales and limited contents; they are set in dates.cpp.
class Dates {
 public:
  Dates();
  Period& Of(Dated what) { return periods_[what]; }
  // The first day after the month that is running for him. It stays so when his calendar goes back: what he has bought
  // for the month lasts until then.
  engine::Property<engine::ServerTime> month_end;

 private:
  using enum Dated;
  std::map<Dated, Period> periods_;
};
