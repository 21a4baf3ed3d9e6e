#pragma once
#include "goods/reword.h"

// What was taken and exchanged today.
struct DailyItem {
  engine::Property<int> CurrentGold_Count = engine::UpTo(1);
  engine::Property<int> CurrentCoverStone_Count = engine::UpTo(1);
  engine::Property<int> CurrentMysterious_Count = engine::UpTo(1);
  engine::Property<int> CurrentSpinel_Count = engine::UpTo(1);
  engine::Property<int> CoverStoneChange_Count = engine::UpTo(15);
  engine::Property<int> ArtifactsChange_Count = engine::UpTo(10);
  engine::Property<int> AbilityStoneChange_Count = engine::UpTo(30);
  engine::Property<int> ProceedCrystalChange_Count = engine::UpTo(20);
  engine::Property<int> NormalCrystalChange_Count = engine::UpTo(20);
  engine::ServerTime InitTime;  // when they begin anew

  template <typename Self = DailyItem>
  static constexpr auto StoredMembers() {
    return std::tuple_cat(STORED_TUPLE(Self, CurrentGold_Count, CurrentCoverStone_Count, CurrentMysterious_Count,
                                       CurrentSpinel_Count, CoverStoneChange_Count, ArtifactsChange_Count,
                                       AbilityStoneChange_Count, ProceedCrystalChange_Count, NormalCrystalChange_Count),
                          std::tuple{StoredMember{"InitTime_New", &Self::InitTime}});
  }
  void Daily_Init();
};

// What can be bought once, or a few times, for good.
struct PurchaseLimit_Store {
  engine::Property<int> AbilityPreset_purchased;
  engine::Property<bool> WisdomCavePass;
  engine::Property<bool> Guildsupport;
  std::array<engine::Property<bool>, 4> AdventureSupportPackage_Purchased;
  engine::Property<bool> CreditLimitPackage_Purchased;

  template <typename Self = PurchaseLimit_Store>
  static constexpr auto StoredMembers() {
    constexpr auto packages = &Self::AdventureSupportPackage_Purchased;
    return std::tuple{StoredMember{"AbilityPreset_purchased", &Self::AbilityPreset_purchased},
                      StoredMember{"WisdomCavePass", &Self::WisdomCavePass},
                      StoredMember{"G_support", &Self::Guildsupport},
                      StoredMember{"AdventureSupportPackage1_Purchased", ItemOf(packages, 0)},
                      StoredMember{"AdventureSupportPackage2_Purchased", ItemOf(packages, 1)},
                      StoredMember{"AdventureSupportPackage3_Purchased", ItemOf(packages, 2)},
                      StoredMember{"AdventureSupportPackage4_Purchased", ItemOf(packages, 3)},
                      StoredMember{"Offering_Limit_Package", &Self::CreditLimitPackage_Purchased}};
  }
};

// The packages bought this month.
struct Weekend_Store {
  engine::ServerTime Weekend_initTime;
  engine::Property<int> Weekend_Coverstone;
  engine::Property<int> Weekend_ImprovedCoverstone;
  engine::Property<int> Weekend_Offering;
  engine::Property<int> Weekend_SwordPaper;
  engine::Property<int> Weekend_Powder;
  engine::Property<int> Weekend_Spinel;
  engine::Property<int> Weekend_Ability;
  engine::Property<int> Weekend_MeritSet;
  engine::Property<int> Weekend_Crystal;

  template <typename Self = Weekend_Store>
  static constexpr auto StoredMembers() {
    return std::tuple_cat(
        std::tuple{StoredMember{"InitTime_New", &Self::Weekend_initTime}},
        STORED_TUPLE(Self, Weekend_Coverstone, Weekend_ImprovedCoverstone, Weekend_Offering, Weekend_SwordPaper,
                     Weekend_Powder, Weekend_Spinel, Weekend_Ability, Weekend_MeritSet, Weekend_Crystal));
  }
  void Weekend_Init();
};

// What was bought for mileage this week.
struct Mileage_Store {
  engine::ServerTime Mileage_InitTime;
  engine::Property<int> Mileage_Spinel_Count;
  engine::Property<int> Mileage_Powder_Count;
  engine::Property<int> Mileage_SwordPaper_Count;
  engine::Property<int> Mileage_SoldierMark_Count;
  engine::Property<int> Mileage_Merit_Count;
  engine::Property<int> Mileage_DeMerit_Count;
  engine::Property<int> Mileage_GoldTicket_Count;
  engine::Property<int> Mileage_Training_Count;
  engine::Property<int> Mileage_PetSkillReset_Count;
  engine::Property<int> Mileage_JobSkillReset_Count;
  engine::Property<int> Mileage_ShiningStone_Count;
  engine::Property<int> Mileage_Ether_c;
  engine::Property<int> Mileage_DestinyPoint_c;
  engine::Property<int> Mileage_HolyMoly_c;
  engine::Property<int> Mileage_Accelerant_c;
  engine::Property<int> Mileage_DarkTicket_c;

  template <typename Self = Mileage_Store>
  static constexpr auto StoredMembers() {
    return std::tuple{StoredMember{"InitTime_New", &Self::Mileage_InitTime},
                      StoredMember{"Mileage_Spinel", &Self::Mileage_Spinel_Count},
                      StoredMember{"Mileage_Powder", &Self::Mileage_Powder_Count},
                      StoredMember{"Mileage_SwordPaper", &Self::Mileage_SwordPaper_Count},
                      StoredMember{"Mileage_SoldierMark", &Self::Mileage_SoldierMark_Count},
                      StoredMember{"Mileage_Merit", &Self::Mileage_Merit_Count},
                      StoredMember{"Mileage_DeMerit", &Self::Mileage_DeMerit_Count},
                      StoredMember{"Mileage_GoldTicket", &Self::Mileage_GoldTicket_Count},
                      StoredMember{"Mileage_Training", &Self::Mileage_Training_Count},
                      StoredMember{"Mileage_PetSkillReset", &Self::Mileage_PetSkillReset_Count},
                      StoredMember{"Mileage_JobSkillReset", &Self::Mileage_JobSkillReset_Count},
                      StoredMember{"Mileage_ShiningStone", &Self::Mileage_ShiningStone_Count},
                      StoredMember{"Mg_Ether", &Self::Mileage_Ether_c},
                      StoredMember{"Mg_DP", &Self::Mileage_DestinyPoint_c},
                      StoredMember{"Mg_Holymoly", &Self::Mileage_HolyMoly_c},
                      StoredMember{"Mg_Accelerant", &Self::Mileage_Accelerant_c},
                      StoredMember{"Mg_Darkticket", &Self::Mileage_DarkTicket_c}};
  }
  void Mileage_Init();
};

// The ether packages bought this week.
struct Weekly_Store {
  engine::ServerTime Weekly_InitTime;
  engine::Property<bool> Weekly_Ether_1;
  engine::Property<bool> Weekly_Ether_2;
  STORED_MEMBERS(Weekly_Store, Weekly_InitTime, Weekly_Ether_1, Weekly_Ether_2)
  void Weekly_Init();
};

// The shop that sells for mysterious eggs.
struct Mysterious_Item_Class {
  engine::ServerTime Mysterious_Exchange_initTime;  // when it offers other goods
  std::array<Reword, 4> Mysterious_Item{};
  engine::Property<bool> Mysterious_Is_Buy;
  engine::Property<bool> Mysterious_Is_FreeUse;
  engine::Property<int> Mysterious_ReRollCount;
  engine::Property<int> Mysterious_LevelPoint;
  engine::Property<int> Mysterious_SpecialIndex;  // the golden nest's place from 1, 0 for none

  // What the general store's daily egg box gives: eggs, and points towards this shop's level.
  static int Get_MysteriousEgg_Reward();
  static int Get_MysteriousEgg_상점경험치();

  template <typename Self = Mysterious_Item_Class>
  static constexpr auto StoredMembers() {
    constexpr auto items = &Self::Mysterious_Item;
    return std::tuple{StoredMember{"Exchange_initTime_New", &Self::Mysterious_Exchange_initTime},
                      StoredMember{"Item_1", ItemOf(items, 0)},
                      StoredMember{"Item_2", ItemOf(items, 1)},
                      StoredMember{"Item_3", ItemOf(items, 2)},
                      StoredMember{"Item_4", ItemOf(items, 3)},
                      StoredMember{"Buy", &Self::Mysterious_Is_Buy},
                      StoredMember{"FreeUse", &Self::Mysterious_Is_FreeUse},
                      StoredMember{"ReRoll", &Self::Mysterious_ReRollCount},
                      StoredMember{"LP", &Self::Mysterious_LevelPoint},
                      StoredMember{"S_Index", &Self::Mysterious_SpecialIndex}};
  }
};
