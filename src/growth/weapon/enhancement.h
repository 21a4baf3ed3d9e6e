#pragma once
#include "player/stats/stat_slot.h"

// One of the five items of a step of the trait enhancement. Its value, from 0 to 20, is rolled anew by each injection,
// and the twentieth brings the top.
struct EnhancementItem {
  static constexpr int kTop = 20;

  struct Bonus {
    const char* name;  // a key of the table "장비"
    StatSlot slot;
    double each;
    double top = 0;  // at 20, where that is more than 20 × `each`
    bool percent = true;

    double Value(int value) const;
  };
  Bonus gain;
  std::optional<Bonus> loss = {};

  int Step() const;  // from 0, as is the index
  int Index() const;
  engine::Property<int>& Select_Index() const;
  int& Current_progress() const;
  bool IsFinished() const { return Current_progress() >= kTop; }

  // In cover stones.
  int Need_Coverstone() const;
  int Max_CoverStone() const { return std::max(kTop - Current_progress(), 0) * Need_Coverstone() / 2; }

  bool One_Buy_Func() const;
  bool All_Buy_Func() const;
};

// A step, with the synergy that it gives once all its items are at the top.
struct EnhancementStep {
  std::array<EnhancementItem, 5> items;
  const char* synergy_name;
  StatSlot synergy_slot;
  const char* synergy;  // a whole number of any size

  bool IsComplete() const;
  BigInteger Synergy() const;  // 0 until then

  static constexpr int kShiningStones = 2;
  // Brings one of the unfinished items to the top, for shining stones.
  bool 확정강화() const;
};
std::span<const EnhancementStep> EnhancementSteps();

// Fills the slots of a step's items and of its synergy.
void Specificity_Add_Ability_Apply(int step);
