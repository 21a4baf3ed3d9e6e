#include "growth/potential/potential.h"

#include "engine/base/numbers.h"
#include "player/stats/stat_slot.h"
#include "shell/game_manager.h"

namespace {

constexpr StatSlot kSlots[] = {
    &CalculateManager::potential_능력치공격력,         &CalculateManager::potential_최종공격력,
    &CalculateManager::potential_무기공격력,           &CalculateManager::potential_최종치명타피해량,
    &CalculateManager::potential_최종무기치명타피해량, &CalculateManager::potential_능력치HP,
    &CalculateManager::potential_경험치골드획득량,
};

}  // namespace

Potential::Potential() {
  잠재능력각성단계.SetEffect([this](const int& step) {
    CalculateManager& slots = Game().Of<CalculateManager>();
    slots.potential_TotalDamage = GainOf(step, &잠재능력각성정보::TotalDamage);
    slots.potential_PureHP = GainOf(step, &잠재능력각성정보::PureHP);
  });
  for (size_t i = 0; i < 잠재능력_강화단계들.size(); ++i) {
    잠재능력_강화단계들[i].SetEffect([i](const int& level) { FillSlot(kSlots[i], level, 잠재능력강화효율[i]); });
  }
}

bool Potential::잠재능력최대각성() const { return 잠재능력각성단계 + 1 >= std::ssize(잠재능력각성정보들); }

const Potential::잠재능력각성정보& Potential::RowOf(int step) const {
  static const 잠재능력각성정보 kNone;
  if (잠재능력각성정보들.empty()) return kNone;
  return 잠재능력각성정보들[std::clamp<int64_t>(step, 0, std::ssize(잠재능력각성정보들) - 1)];
}

int Potential::GainOf(int step, int 잠재능력각성정보::* amount) const {
  return engine::MultiplyClamped(step, RowOf(step).*amount);
}

int Potential::잠재능력강화종합_각성조건() const {
  return 잠재능력최대각성() ? std::numeric_limits<int>::max() : 잠재능력현재각성정보().AwakeningCondition;
}

int Potential::보유시험의탑메달_각성조건() const {
  return 잠재능력최대각성() ? std::numeric_limits<int>::max() : 잠재능력현재각성정보().AwakeningCost;
}

int Potential::잠재능력강화총합() const {
  int sum = 0;
  for (const auto& level : 잠재능력_강화단계들) sum = engine::AddClamped(sum, level.Get());
  return sum;
}
