#include "growth/manuals/awakening_sword_info.h"

int Awakening_SwordInfo::Get_MaxLevel(Awakening_Level level) {
  constexpr std::array kUpgrades = {0, 5, 6, 8, 10};  // the last holds for all levels above
  return kUpgrades[std::clamp<int>(std::to_underlying(level), 0, kUpgrades.size() - 1)];
}

int Awakening_SwordInfo::Condition_마스터개수(Awakening_Level level) const {
  if (level == Awakening_Level::없음) return 0;
  int mastered = 0;
  for (size_t kind = 1; kind < upgrades_.size(); ++kind) {
    const bool passive = Awakening_Kind(kind) == Awakening_Kind::폭검 || Awakening_Kind(kind) == Awakening_Kind::환검;
    mastered += !passive && upgrades_[kind].at(static_cast<size_t>(level)) == Get_MaxLevel(level);
  }
  return mastered;
}
