#pragma once
#include "engine/property.h"

// The polished crystals, and the stones that are raised with them.
class CrystalPave {
 public:
  enum class CrystalRewardType { RemnantsCrystal, FadedCrystal, RainbowCrystal };
  enum class StoneType { LunaStone, SolarStone, SolidStone, TenderStone };

  // What a level of each stone costs, in its two kinds of crystals.
  struct ReinforcementPriceData {
    int LunaStonePrice1 = 0, LunaStonePrice2 = 0;
    int SolarStonePrice1 = 0, SolarStonePrice2 = 0;
    int SolidStonePrice1 = 0, SolidStonePrice2 = 0;
    int TenderStonePrice1 = 0, TenderStonePrice2 = 0;
  };

  engine::Property<int> RemnantsCrystal;
  engine::Property<int> FadedCrystal;
  engine::Property<int> RainbowCrystal;
  engine::Property<int> LunaStoneLevel;
  engine::Property<int> SolarStoneLevel;
  engine::Property<int> SolidStoneLevel;
  engine::Property<int> TenderStoneLevel;
  std::vector<ReinforcementPriceData> ReinforcementPriceDatas;
};
