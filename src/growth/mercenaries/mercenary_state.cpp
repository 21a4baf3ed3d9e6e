#include "growth/mercenaries/mercenary_state.h"

#include "engine/base/random.h"
#include "growth/weapon/weapon.h"
#include "shell/game_manager.h"

void MercenaryState::Get_Soldier_Point() {
  const int tier = std::max(0, *GameManager::instance->weapon->Weapon_Type);
  Soldier_Current_Point = std::min(tier, 50) + 6 * std::max(0, tier - 50);
}

void MercenaryState::의뢰서목록초기화() {
  constexpr size_t kRequests = 7;  // on offer and in progress together
  std::vector<int> offers;
  for (int i = 0; i < std::ssize(Solider_Request_struct_List); ++i) {
    if (std::ranges::find(*ProceedingList, i, &Request_Info::Index) == ProceedingList->end()) offers.push_back(i);
  }
  engine::Chance().Shuffle(offers);
  offers.resize(std::min(offers.size(), kRequests - std::min(kRequests, ProceedingList->size())));
  의뢰목록리스트 = std::move(offers);
}

int MercenaryState::용병_보유지속효과(SoldierType soldier) const {
  constexpr std::array<int, 10> kFactors = {7, 15, 15, 2, 20, 7, 20, 18, 80, 40};
  const auto index = static_cast<size_t>(soldier) - 1;
  return index < kFactors.size() ? kFactors[index] * 초월_용병정보[index].SP_Sum() : 0;
}
