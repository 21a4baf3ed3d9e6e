#pragma once
#include "goods/reword.h"
#include "growth/abilities/ability_state.h"

// What the player does with his grade and his presets, which count from 1. An action that is refused tells why.

constexpr size_t kMerits = 4;                 // the lines before the demerit
using LineLocks = std::array<bool, kMerits>;  // merits that a roll keeps; three at most

int Rate_Price();  // ability stones for the next grade
int Roll_Price();  // spinel
bool PromoteAbility();
bool ApplyPreset(int preset);

// The merits whose grade isn't the player's.
std::vector<size_t> Chagne_Merit_Ablity_Index(int preset);
bool RollWithTicket(int preset, const LineLocks& locks);
bool Merit_Use_Ticket(int preset);  // rolls those merits
bool DeMerit_Use_Ticket(int preset);

// A gift by the grade, once in a player's life.
std::vector<_Reword_Item> AbilitySupport();
bool ClaimAbilitySupport();

// Rolls for spinel until a wanted merit is there, or just once where none is wanted.
//
//   if (run.Begin()) while (run.Step()) co_await RealSeconds(0.05);
class AutoRoll {
 public:
  static constexpr size_t kMostWishes = 4;
  static constexpr int kBudget = 100'000;  // spinel; the roll that passes it is the last

  int preset = 1;
  LineLocks locks{};
  std::map<Ablity_type, Ablity_Rate> wishes;  // each with its least grade

  bool IsMet() const;
  bool Begin();
  bool Step();             // whether it goes on; it ends itself
  void AutoSettingSave();  // ends it, if it runs
  int Spent() const { return spent_; }

 private:
  bool running_ = false;
  int rolls_ = 0, spent_ = 0;
};
