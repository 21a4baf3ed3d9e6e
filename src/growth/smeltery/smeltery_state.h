#pragma once
#include "server/tables/codec.h"

// The three smelteries, and the four kinds of bottles with sealed souls.
struct SmelteryState {
  struct Smeltery_Item {
    std::string Current_progress;  // a letter for each attempt: O succeeded, X failed
    int Fail_TotalCount = 0;
    int Index = 0;
    STORED_MEMBERS(Smeltery_Item, Current_progress, Fail_TotalCount, Index)
  };
  struct Soulbowl_Item {
    int UnSeal_Count = 0;
    int UnSeal_Rate = 0;    // percent
    int Soul_Infusion = 0;  // percent
    int Index = 0;
    STORED_MEMBERS(Soulbowl_Item, UnSeal_Count, UnSeal_Rate, Soul_Infusion, Index)
  };

  // Fifteen places, each of which knows its index.
  template <typename Item>
  struct Places : std::array<Item, 15> {
    Places() {
      for (int i = 0; i < 15; ++i) (*this)[i].Index = i;
    }
  };

  std::array<bool, 15> Smeltery_Buy_List{};
  std::array<bool, 15> MiddleSmeltery_Buy_List{};
  std::array<bool, 15> NewSmeltery_Buy_List{};
  Places<Smeltery_Item> Smeltery;
  Places<Smeltery_Item> MiddleSmeltery;
  Places<Smeltery_Item> NewSmeltery;

  Places<Soulbowl_Item> Soulbowl_Items;
  Places<Soulbowl_Item> Improved_Soulbowl_Items;
  Places<Soulbowl_Item> Awakened_Soulbowl_Items;
  Places<Soulbowl_Item> Corrosion_Soulbowl_Items;
};
