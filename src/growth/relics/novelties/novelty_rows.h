#pragma once
#include "goods/paid_action.h"
#include "growth/relics/novelties/novelties.h"
#include "growth/relics/relic_bonus.h"

// One of the eight novelties. Two energies are injected until they make 100% together; then it can rise a level.
struct NoveltyRow {
  using InjectionType = Novelties::InjectionType;
  // What holds for its lower levels, or for its upper ones.
  struct Band {
    int spinel, debris;  // for a percent
    float per_percent, per_level;
  };

  const char* name;  // like those of its abilities, a key of 신물
  const char* picture;
  const char *injection_ability, *level_ability;
  Band lower, upper;

  static std::span<const NoveltyRow> All();

  size_t Index() const { return this - All().data(); }
  Novelties::NoveltiesData& State() const;
  int Rate(InjectionType type) const;
  int TotalRate() const;
  float GetInjectionAbilityCalc(int more_percent = 0) const;
  float GetLevelAbilityCalc(int level) const;
  void FillSlots() const;

  int GetMaxInjectionRate(InjectionType type) const;  // that can still be added
  _Reword_Item GetInjectionCost(InjectionType type, int percent) const;
  _Reword_Item GetReinforcedCost(bool with_stone) const;
  PaidAction Injection(InjectionType type, int percent) const;
  PaidAction Reinforced(bool with_stone) const;
};
