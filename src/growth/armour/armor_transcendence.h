#pragma once
#include "growth/armour/armour_state.h"
#include "server/tables/codec.h"

// The armour's transcendence levels.
class ArmorTranscendence {
 public:
  using EquipmentType = 방어구종류;
  // clang-format off
  enum class StatType {
    방패_최종HP, 투구_능력치HP, 반지_최종HP, 팬던트_능력치HP, 방패Lv2_최종HP, 투구Lv2_능력치HP, 반지Lv2_최종HP, 팬턴트Lv2_능력치HP,
    무기공격력퍼센트, 향상된무기공격력, 현재치명타피해량, 최소최대데미지, 최종전직공격력, 현재무기공격력, 보너스어택데미지, 향상된최종HP,
    현재영혼공격력, 향상된전직공격력, 각성된치명타피해량, 최종보너스어택데미지, 최종최소최대데미지, 향상된능력치HP, 각성된능력치HP,
    향상된보너스어택데미지,
  };
  // clang-format on
  static constexpr int LimitTranscendenceLevel = 200;

  ArmorTranscendence();

  // What a piece gives at a level, and what the next level costs.
  struct ChartData {
    ArmorTranscendence::EquipmentType EquipmentType{};
    int TranscendenceLevel = 0;
    std::array<StatType, 3> StatTypes{};
    std::array<int, 3> StatRates{};
    int Cost = 0;       // offerings
    int BonusStat = 0;  // percent on top of all three rates
  };
  std::vector<ChartData> ChartDatas;

  struct TranscendenceData {
    engine::Property<int> Level;
    STORED_MEMBERS(TranscendenceData, Level)
  };
  std::array<TranscendenceData, 8> TranscendenceDatas;  // by EquipmentType; setting a level fills its slots

  const ChartData& GetChartData(EquipmentType piece, int level) const;  // throws where the chart has none
  void StatApply(EquipmentType piece, int level) const;
};
