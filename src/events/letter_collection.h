#pragma once
#include "server/tables/codec.h"

// The letters of the season's word, and what they can be exchanged for today.
struct Event_Collections_Store {
  static constexpr int kSlots = 16;   // of a day
  static constexpr int kOffers = 55;  // from which they are drawn

  struct IndexOrCostReduction {
    int Index = 0;          // of the goods
    int CostReduction = 0;  // the letter whose reduction counts
    bool IsBuy = false;
    STORED_MEMBERS(IndexOrCostReduction, Index, CostReduction, IsBuy)
  };

  std::array<engine::Property<int>, 6> Event_Collection;     // letters held
  std::array<engine::Property<int>, 6> Event_CostReduction;  // by letter
  std::vector<IndexOrCostReduction> Event_Collection_ExChange_Index_List = std::vector<IndexOrCostReduction>(kSlots);

  template <typename Self = Event_Collections_Store>
  static constexpr auto StoredMembers() {
    return std::tuple_cat(
        std::tuple{StoredMember{"Event_Collection_Count_List", &Self::Event_Collection},
                   StoredMember{"Event_Collection_ExChange_CostReduction_List", &Self::Event_CostReduction}},
        STORED_TUPLE(Self, Event_Collection_ExChange_Index_List));
  }
};

struct LetterCollection : Event_Collections_Store {
  engine::ServerTime Event_Collection_ExChange_InitTime;  // when other goods are offered
};
