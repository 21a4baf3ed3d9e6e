#pragma once
#include "engine/base/property.h"
#include "growth/mercenaries/soldier_type.h"

// The mercenaries' equipment.
class SoldierEquipment {
 public:
  enum class SlotType { 없음, 목걸이, 귀걸이, 반지L, 반지R };
  enum class RatingType { None, D, C, B, A, S };
  enum class AbilityType { 없음, 모험가최종데미지, 현재무기치명타피해량, 무기공격력퍼센트 };
  enum class SetAbilityType { 없음, 용병공격력, 용병치명타데미지 };
  enum class 스피넬가공재화 { 부서진스피넬, 흐릿한스피넬, 선명한스피넬, 단단한스피넬, 영롱한스피넬 };

  // A piece of equipment, as the chart gives it.
  struct SoldierEquipmentData {
    int Index = 0;
    SoldierEquipment::RatingType RatingType{};
    ::SoldierType SoldierType{};
    SoldierEquipment::SlotType SlotType{};
    SoldierEquipment::AbilityType AbilityType{};
    int AbilityValue = 0;
    SoldierEquipment::SetAbilityType SetAbilityType{};
    int SetAbilityValue = 0;
    int SlotPrice = 0;
    int SlotValue = 0;
  };

  static constexpr int kSoldiers = 16;
  static constexpr int kSlots = 4;
  static constexpr int kPieceKinds = 3;  // both ring slots share one
  static constexpr int kRatings = 5;

  std::vector<SoldierEquipmentData> 용병장비정보들;

  std::array<engine::Property<int>, 5> 가공된스피넬;  // by 스피넬가공재화
  engine::Property<int> 스피넬가공티켓;

  std::array<std::array<int, kSlots>, kSoldiers> 장착장비;  // pieces by their index, -1 for none
  std::array<std::array<int, kSlots>, kSoldiers> 장착칸강화수치{};
  std::array<std::array<int, kRatings>, kSoldiers * kPieceKinds> 아이템획득수량{};

  // What all equipped pieces give, in percent.
  int 모험가최종데미지 = 0;
  int 현재무기치명타피해량 = 0;
  int 무기공격력퍼센트 = 0;
  int 용병공격력 = 0;
  int 용병치명타데미지 = 0;

  SoldierEquipment() {
    for (auto& slots : 장착장비) slots.fill(-1);
  }

  // Sums up anew what the equipped pieces give.
  void 장착아이템능력치적용();
};
