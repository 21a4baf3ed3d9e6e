#pragma once
#include "player/stats/stat_slot.h"

enum class Specificity_Type { 익시큐터, 보너스어택, 스테이터스, 컨버전, 소울헌터 };
constexpr int kTraitLines = 5;

// A node of the weapon's traits. Each level costs a trait point.
struct TraitNode {
  struct Bonus {
    StatSlot slot;
    const char* form;                                   // of the label
    float each = 0;                                     // below 0 where the trait takes something away
    float (*curve)(int level) = nullptr;                // in place of `each` a level
    float (*label)(int level, bool as_next) = nullptr;  // where the label says something else than the slot holds

    float Value(int level) const { return curve ? curve(level) : each * static_cast<float>(level); }
    float Shown(int level, bool as_next) const { return label ? label(level, as_next) : std::abs(Value(level)); }
  };

  Specificity_Type line;
  const char* name;  // as it is stored, and a key of the table "장비"
  const char* picture;
  int maxCount;
  Bonus first;
  std::optional<Bonus> second = {};

  engine::Property<int>& Level() const;
  const TraitNode* Prerequisite() const;  // the one before it in its line
  bool IsOpen() const { return !Prerequisite() || Prerequisite()->IsFull(); }
  bool IsFull() const { return Level() >= maxCount; }
  bool CanBuy() const;
  // How many of `count` levels there are points and room for; without points, as if there were one.
  int PossibleCount(int count) const;
  bool GetPoint(int count) const;  // buys those
};
std::span<const TraitNode> TraitNodes();  // line by line

int SpentWeaponTraitPoints();
void ResetWeaponTraits();  // gives them all back, for nothing
