#include "growth/mercenaries/soldier_equipment.h"

void SoldierEquipment::장착아이템능력치적용() {
  constexpr int kPercentASlotLevel = 10, kSmallestSet = 2;
  모험가최종데미지 = 현재무기치명타피해량 = 무기공격력퍼센트 = 용병공격력 = 용병치명타데미지 = 0;
  for (int soldier = 0; soldier < kSoldiers; ++soldier) {
    int best_pieces = 0;
    for (int slot = 0; slot < kSlots; ++slot) {
      const int index = 장착장비[soldier][slot];
      if (index < 0 || index >= std::ssize(용병장비정보들)) continue;
      const SoldierEquipmentData& piece = 용병장비정보들[index];
      const int value =
          piece.AbilityValue + 장착칸강화수치[soldier][slot] * piece.AbilityValue * kPercentASlotLevel / 100;
      if (piece.AbilityType == AbilityType::모험가최종데미지) 모험가최종데미지 += value;
      if (piece.AbilityType == AbilityType::현재무기치명타피해량) 현재무기치명타피해량 += value;
      if (piece.AbilityType == AbilityType::무기공격력퍼센트) 무기공격력퍼센트 += value;
      if (piece.RatingType == RatingType::S) ++best_pieces;
    }
    if (best_pieces < kSmallestSet) continue;
    const auto set = std::ranges::find_if(용병장비정보들, [&](const SoldierEquipmentData& piece) {
      return piece.SoldierType == SoldierType(soldier + 1) && piece.RatingType == RatingType::S;
    });
    if (set == 용병장비정보들.end()) continue;
    const int value = best_pieces * set->SetAbilityValue / kSlots;
    if (set->SetAbilityType == SetAbilityType::용병공격력) 용병공격력 += value;
    if (set->SetAbilityType == SetAbilityType::용병치명타데미지) 용병치명타데미지 += value;
  }
}
