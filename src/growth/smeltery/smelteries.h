#pragma once
#include "growth/relics/openings.h"
#include "growth/relics/relic_bonus.h"
#include "growth/smeltery/smeltery_state.h"

// One of the three smelteries. An open slot takes ten attempts, and its successes decide its bonus.
struct SmelterySite {
  static constexpr int kMarks = 10;
  static constexpr int kSuccessPercent = 60;
  static constexpr int kFailMaxCount = 40;  // so many failures, also over roll backs, complete a slot

  struct Slot {
    RelicBonus bonus;
    int spinel;                         // for an attempt
    std::array<double, kMarks> values;  // by successes, from one on

    double Value(int successes) const;
  };
  enum class Outcome { Refused, Success, Failure, Pity };

  const char* name;  // of its popup, its log and its table of texts
  SmelteryState::Smelter SmelteryState::* state;
  std::span<const Slot, 15> slots;
  std::optional<InfoType> no_slot;  // why a shining stone finds none; without one, its own text says so
  bool logs_stone_use = false;

  static const std::array<SmelterySite, 3> kAll;

  SmelteryState::Smelter& State() const;
  Openings Places() const;
  void FillSlots() const;

  Outcome Smelt(size_t index) const;
  // Clears the marks, and gives back the spinel of the successes.
  int Refund(size_t index) const { return State().Items.at(index).Success_Count() * slots[index].spinel; }
  bool Roll_Back(size_t index) const;
  // A sure success for a shining stone; it gives the slot on which that fell.
  std::optional<size_t> SpecialBuy() const;
  PaidAction StoneOffer() const;  // whether that can be had, and its price

 private:
  std::vector<size_t> WithRoom() const;  // the open slots that take another mark
};
