#include "growth/mercenaries/mercenary_state.h"

#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "growth/weapon/weapon.h"
#include "server/data_manager.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"

static int PointsUpTo(int tier) { return std::clamp(tier, 0, 50) + 6 * std::max(0, tier - 50); }

void MercenaryState::Get_Soldier_Point() { Soldier_Current_Point = PointsUpTo(Game().weapon->Weapon_Type); }

void MercenaryState::Soldier_Weapon_Get_Point(int tier) {
  Soldier_Current_Point = engine::AddClamped(*Soldier_Current_Point, PointsUpTo(tier) - PointsUpTo(tier - 1));
  DataManager::instance->Server_Save(TableList::Soldier);
}

bool MercenaryState::Solider_Use_Possible(SoldierType soldier) const {
  const auto index = static_cast<size_t>(soldier) - 1;
  return index < Soldier_Lv.size() && Soldier_Lv[index] > 0;
}

int MercenaryState::Soldier_Evolution_Sum() const {
  int steps = 0;
  for (const Soldier_Evolution& soldier : 초월_용병정보) steps = engine::AddClamped(steps, soldier.Current_Step);
  return steps;
}

std::array<용병의뢰::능력치, 3> MercenaryState::Get_용병의뢰_능력치(SoldierType soldier) {
  using enum 용병의뢰::능력치;
  static constexpr std::array<용병의뢰::능력치, 3> kAttributes[] = {
      {없음, 없음, 없음},        // 없음
      {힘, 힘, 정신력},          // 톰
      {힘, 지능, 정신력},        // 아샤
      {힘, 지능, 정신력},        // 리디
      {지능, 지능, 정신력},      // 티아
      {힘, 힘, 힘},              // 데일
      {지능, 지능, 지능},        // 렉터
      {정신력, 정신력, 정신력},  // 란제
      {지능, 정신력, 정신력},    // 린제
      {힘, 힘, 힘},              // 라비
      {지능, 지능, 정신력},      // 세라
      {힘, 지능, 정신력},        // 지오
      {힘, 힘, 지능},            // 레오
      {지능, 정신력, 정신력},    // 엘라
      {힘, 정신력, 정신력},      // 이안
      {지능, 지능, 힘},          // 루크
      {정신력, 정신력, 지능},    // 미카
  };
  const auto index = static_cast<size_t>(soldier);
  return kAttributes[index < std::size(kAttributes) ? index : 0];
}

std::array<int, 3> MercenaryState::모든용병총효과(std::span<const int> 슬롯리스트) {
  std::array<int, 3> counts{};
  for (const int soldier : 슬롯리스트) {
    for (const 용병의뢰::능력치 attribute : Get_용병의뢰_능력치(SoldierType(soldier))) {
      if (attribute != 용병의뢰::능력치::없음) ++counts[static_cast<size_t>(attribute) - 1];
    }
  }
  return counts;
}

MercenaryState::SchoolEffect MercenaryState::용병훈련소_능력치효과(용병의뢰::능력치 능력치, int 개수) {
  static constexpr std::pair<std::string_view, std::string_view> kTexts[] = {
      {"몬스터에게 <color=#fce405>{0}%</color> 추가피해를 입힙니다.",
       "Deals <color=#fce405>{0}%</color> extra damage to the monster."},
      {"몬스터의 공격력을 <color=#fce405>{0}%</color> 감소 시킵니다.",
       "Lowers the monster's attack by <color=#fce405>{0}%</color>."},
      {"몬스터 방어력, 마법방어력을 <color=#fce405>{0}%</color> 감소 시킵니다.",
       "Lowers the monster's armour and magic armour by <color=#fce405>{0}%</color>."},
  };
  const auto index = static_cast<size_t>(능력치) - 1;
  if (index >= std::size(kTexts)) return {};
  // One alone gives nothing; from there on it grows as the Fibonacci numbers do.
  int percent = 0, next = 1;
  for (int count = 2; count <= 개수; ++count) percent = std::exchange(next, engine::AddClamped(percent, next));
  const auto& [korean, english] = kTexts[index];
  return {percent, engine::Format(Publiclibrary::Global_To_Direct_Context(korean, english), percent)};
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
