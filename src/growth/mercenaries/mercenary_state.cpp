#include "growth/mercenaries/mercenary_state.h"

int MercenaryState::용병_보유지속효과(SoldierType soldier) const {
  constexpr std::array<int, 10> kFactors = {7, 15, 15, 2, 20, 7, 20, 18, 80, 40};
  const auto index = static_cast<size_t>(soldier) - 1;
  return index < kFactors.size() ? kFactors[index] * 초월_용병정보[index].SP_Sum() : 0;
}
