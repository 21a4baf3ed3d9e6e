#pragma once
#include "store/counters.h"

// Everything that was bought: limits, tickets, passes and mileage.
class Store : public DailyItem,
              public PurchaseLimit_Store,
              public Weekend_Store,
              public Mileage_Store,
              public Weekly_Store,
              public Mysterious_Item_Class {
 public:
  engine::Property<int> Mileage;
  engine::Property<int> HolyMoly_Ticket;
  engine::Property<int> HolyMoly_Powder;

  // Begins the month's, the week's and the day's counters anew where their time has come, and saves them then.
  void RenewCounters();

  bool ChangeNickname_Purchased = false;  // bought and not used yet
  std::string PreviousNickname;

  engine::Property<bool> ExpBoost_Package;
  engine::ServerTime ExpBoost_Package_StartTime;
  engine::ServerTime ExpBoost_EndTime() const { return ExpBoost_Package_StartTime.AddDays(7); }
  void ExpBoost_Refresh();  // ends it when that has passed

  engine::Property<bool> EventGoods_CarriedOver;  // the goods from an earlier season were claimed

  std::string EventLogName = "이벤트_2024_08_해변";  // names the season in the game's log
  static engine::ServerTime End_Event_Day();
  static bool Is_End_Event();
  static std::string Get_EventGoodsName();
};
