#pragma once
#include "events/event_packages.h"

// Rewards that charts list.
namespace 보상 {

struct 이벤트패스정보 {
  int monstercount = 0;
  std::string rewardname;
  int count = 0;
};

struct 룰렛정보 {
  std::string 순위내용;
  std::string rewardname;
  int count = 0;
  float rate = 0;
};

}  // namespace 보상

// A day of a gift draw.
struct GiftDrawState {
  struct Gift {
    int RewordType = 0;
    int Count = 0;
    int Grade = 0;  // from 1, the rarest
    STORED_MEMBERS(Gift, RewordType, Count, Grade)
  };

  int Event_GiftDrawCount = 0;
  engine::ServerTime Event_GetGift_InitTime;  // when the next day begins
  bool Event_GetGift_Check = false;           // the gifts were claimed
  std::vector<Gift> Event_GiftItems;          // of the last draw
  STORED_MEMBERS(GiftDrawState, Event_GiftDrawCount, Event_GetGift_InitTime, Event_GetGift_Check, Event_GiftItems)
};

// The running event season.
class Event : public Event_Store, public Event_ExChange, public FreeEventPackages {
 public:
  static constexpr int Eventpass_Item_Count = 90;

  // The exchange's price cut.
  int SalePercent() const { return Event_Package[0] && Event_Package[1] && Event_Package[2] ? 30 : 10; }

  bool paid_last_season = false;  // what he hadn't claimed, which the news tells
  GiftDrawState SantasGift, JuneGift;
  bool Coin_Waits = false;  // on its balloon, also while he is elsewhere

  engine::Property<int> Event_Monster_Count;
  engine::Property<int> Event_accrue_Goods;  // gained beside the goods, for the pass
  engine::Property<int> Event_Goods_Count;
  engine::Property<int> Event_Random_Coin;
  engine::Property<int> Event_Coin_Count;
  // The chance in percent that a kill's goods accrue too. Goods won while the player was away are divided by it.
  int 누적이벤트재화확률 = 30;

  std::vector<bool> Eventpass_free_List = std::vector<bool>(Eventpass_Item_Count);
  std::vector<bool> Eventpass_pay_List = std::vector<bool>(Eventpass_Item_Count);

  std::vector<보상::이벤트패스정보> 이벤트패스리스트;
  std::vector<보상::룰렛정보> 룰렛보상리스트;
  std::vector<보상::룰렛정보> _6월의선물보상리스트;
};
