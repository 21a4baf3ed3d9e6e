#pragma once
#include "server/tables/codec.h"

// The season's packages that were bought: whether, or how often.
struct Event_Store {
  std::array<engine::Property<bool>, 3> Event_Package;
  engine::Property<bool> Event_Package_Pass;
  engine::Property<bool> Event_Package_Pass_Premium;
  engine::Property<bool> Event_Package_Plus;
  engine::Property<bool> Event_Package_Coustume;
  engine::Property<bool> Event_Package_startSoliderMark;
  engine::Property<bool> Event_Package_startswordpaper;
  engine::Property<int> Event_Package_MeritSet;
  engine::Property<bool> Event_Package_weaponSet;
  engine::Property<bool> Event_Package_abilitySet;
  engine::Property<bool> Event_Package_Intermediate;
  engine::Property<int> Event_Package_Intermediate_2;
  engine::Property<bool> Event_Package_Growth;
  engine::Property<bool> Event_Package_Global;
  engine::Property<bool> Event_Package_Limit;
  engine::Property<bool> Event_Package_RelicsBundle;
  std::array<engine::Property<int>, 2> Event_SuperSale;
  std::array<engine::Property<int>, 3> Event_SummerSale;
  engine::Property<bool> Event_Package_FamilyMonth_Growth;
  std::array<engine::Property<int>, 3> Event_Package_Arcana;
  std::array<engine::Property<int>, 3> Event_Single;  // ability stones, offerings, relic debris

  template <typename Self = Event_Store>
  static constexpr auto StoredMembers() {
    return std::tuple{StoredMember{"PK_1", ItemOf(&Self::Event_Package, 0)},
                      StoredMember{"PK_2", ItemOf(&Self::Event_Package, 1)},
                      StoredMember{"PK_3", ItemOf(&Self::Event_Package, 2)},
                      StoredMember{"Pass", &Self::Event_Package_Pass},
                      StoredMember{"Pass_PM", &Self::Event_Package_Pass_Premium},
                      StoredMember{"Plus", &Self::Event_Package_Plus},
                      StoredMember{"Costume", &Self::Event_Package_Coustume},
                      StoredMember{"SM", &Self::Event_Package_startSoliderMark},
                      StoredMember{"SP", &Self::Event_Package_startswordpaper},
                      StoredMember{"M_Set", &Self::Event_Package_MeritSet},
                      StoredMember{"W_Set", &Self::Event_Package_weaponSet},
                      StoredMember{"A_Set", &Self::Event_Package_abilitySet},
                      StoredMember{"IM_PK", &Self::Event_Package_Intermediate},
                      StoredMember{"IM_PK_2", &Self::Event_Package_Intermediate_2},
                      StoredMember{"GW", &Self::Event_Package_Growth},
                      StoredMember{"GL", &Self::Event_Package_Global},
                      StoredMember{"LM", &Self::Event_Package_Limit},
                      StoredMember{"RB", &Self::Event_Package_RelicsBundle},
                      StoredMember{"SS1", ItemOf(&Self::Event_SuperSale, 0)},
                      StoredMember{"SS2", ItemOf(&Self::Event_SuperSale, 1)},
                      StoredMember{"SM1", ItemOf(&Self::Event_SummerSale, 0)},
                      StoredMember{"SM2", ItemOf(&Self::Event_SummerSale, 1)},
                      StoredMember{"SM3", ItemOf(&Self::Event_SummerSale, 2)},
                      StoredMember{"FM", &Self::Event_Package_FamilyMonth_Growth},
                      StoredMember{"Arcana", &Self::Event_Package_Arcana},
                      StoredMember{"Single", &Self::Event_Single}};
  }
};

// How much of each thing the season's exchange has sold to the player.
struct Event_ExChange {
  engine::Property<int> Event_ExChange_NickName;
  engine::Property<int> Event_ExChange_TestTower_Medal;
  engine::Property<int> Event_ExChange_WisdomBook;
  engine::Property<int> Event_ExChange_PetSkillInit;
  engine::Property<int> Event_ExChange_JobSkillInit;
  engine::Property<int> Event_ExChange_SoldierExTicket;
  engine::Property<int> Event_ExChange_SwordChangeTicket;
  engine::Property<int> Event_ExChange_ShiningStone;
  engine::Property<int> Event_ExChange_Accelerant;
  engine::Property<int> Event_ExChange_Powder;
  engine::Property<int> Event_ExChange_SwordPaper;
  engine::Property<int> Event_ExChange_SoldierMark;
  engine::Property<int> Event_ExChange_Spinel;
  engine::Property<int> Event_ExChange_Coverstone;
  engine::Property<int> Event_ExChange_SoulStone;
  engine::Property<int> Event_ExChange_Offering;
  engine::Property<int> Event_ExChange_AbilityStone;
  engine::Property<int> Event_ExChange_TrainingTicket;
  engine::Property<int> Event_ExChange_GoldTicket;
  engine::Property<int> Event_ExChange_Merit;
  engine::Property<int> Event_ExChange_DeMerit;
  engine::Property<int> Event_ExChange_HolyMoly;
  engine::Property<int> Event_ExChange_BlackMarketTicket;
  engine::Property<int> Event_ExChange_Ether;
  engine::Property<int> Event_ExChange_DestinyPoint;
  engine::Property<int> Event_ExChange_MysteriousEgg;
  engine::Property<int> Event_ExChange_RollTicket;

  STORED_MEMBERS(Event_ExChange, Event_ExChange_NickName, Event_ExChange_TestTower_Medal, Event_ExChange_WisdomBook,
                 Event_ExChange_PetSkillInit, Event_ExChange_JobSkillInit, Event_ExChange_SoldierExTicket,
                 Event_ExChange_SwordChangeTicket, Event_ExChange_ShiningStone, Event_ExChange_Accelerant,
                 Event_ExChange_Powder, Event_ExChange_SwordPaper, Event_ExChange_SoldierMark, Event_ExChange_Spinel,
                 Event_ExChange_Coverstone, Event_ExChange_SoulStone, Event_ExChange_Offering,
                 Event_ExChange_AbilityStone, Event_ExChange_TrainingTicket, Event_ExChange_GoldTicket,
                 Event_ExChange_Merit, Event_ExChange_DeMerit, Event_ExChange_HolyMoly,
                 Event_ExChange_BlackMarketTicket, Event_ExChange_Ether, Event_ExChange_DestinyPoint,
                 Event_ExChange_MysteriousEgg, Event_ExChange_RollTicket)
};

// The packages that the season gives away.
struct FreeEventPackages {
  std::array<engine::Property<bool>, 11> Event_Package_Beginner;
  engine::Property<bool> Event_Package_SpeicalCoustume;
  engine::Property<bool> Event_Package_Arcana_Free;
  std::array<engine::Property<bool>, 3> Event_Package_2nd_Special;
};
