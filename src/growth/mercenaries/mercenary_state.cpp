#include "growth/mercenaries/mercenary_state.h"

#include "engine/random.h"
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
