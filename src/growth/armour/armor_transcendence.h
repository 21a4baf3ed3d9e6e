#pragma once
#include "engine/property.h"
#include "server/tables/codec.h"

// The armour's transcendence levels.
class ArmorTranscendence {
 public:
  enum class EquipmentType { 방패, 투구, 반지, 팬던트, 방패Lv2, 투구Lv2, 반지Lv2, 팬던트Lv2 };
  static constexpr int LimitTranscendenceLevel = 200;

  struct TranscendenceData {
    engine::Property<int> Level;
    STORED_MEMBERS(TranscendenceData, Level)
  };
  std::array<TranscendenceData, 8> TranscendenceDatas;  // by EquipmentType
  STORED_MEMBERS(ArmorTranscendence, TranscendenceDatas)
};
