#pragma once
#include "server/tables/codec.h"

// The three smelteries, and the four kinds of bottles with sealed souls.
struct SmelteryState {
  struct Smeltery_Item {
    std::string Current_progress;  // a letter for each attempt: O succeeded, X failed
    int Fail_TotalCount = 0;
    int Index = 0;
    STORED_MEMBERS(Smeltery_Item, Current_progress, Fail_TotalCount, Index)

    int Success_Count() const { return static_cast<int>(std::ranges::count(Current_progress, 'O')); }
    bool IsComplete() const { return Success_Count() == 10; }
  };
  struct Soulbowl_Item {
    int UnSeal_Count = 0;
    int UnSeal_Rate = 0;    // percent
    int Soul_Infusion = 0;  // percent
    int Index = 0;
    STORED_MEMBERS(Soulbowl_Item, UnSeal_Count, UnSeal_Rate, Soul_Infusion, Index)

    bool IsComplete() const { return UnSeal_Rate == 100 && Soul_Infusion == 100; }
  };

  // Fifteen new items, each of which knows its place.
  template <typename Item>
  static std::array<Item, 15> NewItems() {
    std::array<Item, 15> items;
    for (int i = 0; i < 15; ++i) items[i].Index = i;
    return items;
  }

  struct Smelter {
    std::array<bool, 15> Buy_List{};  // the opened slots
    std::array<Smeltery_Item, 15> Items = NewItems<Smeltery_Item>();
  };
  Smelter Smeltery;
  Smelter MiddleSmeltery;
  Smelter NewSmeltery;

  std::array<Soulbowl_Item, 15> Soulbowl_Items = NewItems<Soulbowl_Item>();
  std::array<Soulbowl_Item, 15> Improved_Soulbowl_Items = NewItems<Soulbowl_Item>();
  std::array<Soulbowl_Item, 15> Awakened_Soulbowl_Items = NewItems<Soulbowl_Item>();
  std::array<Soulbowl_Item, 15> Corrosion_Soulbowl_Items = NewItems<Soulbowl_Item>();

  template <typename Item>
  static bool AllComplete(const std::array<Item, 15>& items) {
    return std::ranges::all_of(items, &Item::IsComplete);
  }
  bool Smeltery_CompleteCheck() const { return AllComplete(Smeltery.Items); }
  bool MiddleSmeltery_CompleteCheck() const { return AllComplete(MiddleSmeltery.Items); }
  bool NewSmeltery_CompleteCheck() const { return AllComplete(NewSmeltery.Items); }
  bool Soulbowl_CompleteCheck() const { return AllComplete(Soulbowl_Items); }
  bool Improved_Soulbowl_CompleteCheck() const { return AllComplete(Improved_Soulbowl_Items); }
  bool Awakened_Soulbowl_CompleteCheck() const { return AllComplete(Awakened_Soulbowl_Items); }
  bool Corrosion_Soulbowl_CompleteCheck() const { return AllComplete(Corrosion_Soulbowl_Items); }
};
