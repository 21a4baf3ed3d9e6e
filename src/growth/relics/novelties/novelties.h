#pragma once
#include "server/tables/codec.h"

// The eight novelties.
class Novelties {
 public:
  Novelties();  // rates and levels fill their slots by themselves

  enum class InjectionType { SpiritualEnergy, DivineEnergy };
  struct NoveltiesData {
    engine::Property<int> SpiritualEnergyInjectionRate;
    engine::Property<int> DivineEnergyInjectionRate;
    engine::Property<int> Level;
    STORED_MEMBERS(NoveltiesData, SpiritualEnergyInjectionRate, DivineEnergyInjectionRate, Level)
  };

  std::array<NoveltiesData, 8> NoveltiesDatas;

  static constexpr int kMaxLevel = 10;
  static constexpr int kLimitInjectionRate = 70;  // of one energy, in percent
  bool 신물_Max확인() const {
    return std::ranges::all_of(NoveltiesDatas, [](const NoveltiesData& novelty) { return novelty.Level >= kMaxLevel; });
  }
};
