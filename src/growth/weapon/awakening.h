#pragma once
#include "goods/attempts.h"
#include "growth/weapon/weapon.h"
#include "player/stats/stat_slot.h"

// What a line of a track can give.
struct AwakeningOption {
  const char* name;
  float base;  // for each level of the track
  문양 boosted_by;
  StatSlot slot;
};

// All in which the four awakening tracks differ, and what the player can do with one.
struct AwakeningKind {
  static constexpr int kLines = 6;
  static constexpr int kLevelsAStage = 50;  // each begins with a breakthrough
  using Locks = std::array<bool, kLines>;

  const char* name;  // in the logs
  const char* popup;
  const char* option_names;  // a text table
  AwakeningTrack Weapon::* track;
  std::span<const AwakeningOption> options;  // option 1 stands first
  std::string (*lock)();                     // what opens the track; empty when it is open
  int max_level;
  Reword goods;          // of an ordinary level
  const char* held_key;  // of these goods in the log; none for accelerant, which it has anyway
  int (*Increase_Cost)(int level);
  int breakthrough_base, breakthrough_a_stage;  // in accelerant
  std::string (*gate)(int level);               // what the next level needs; empty when nothing is missing
  std::array<int, kLines - 1> line_accelerant, line_offerings;

  AwakeningTrack& Track() const;
  // Of one line at the track's level, without the patterns' bonus; 0 for `없음`.
  float LineValue(int option) const;

  bool IsAtMax() const { return Track().Num >= max_level; }
  static bool IsBeforeBreakthrough(int level) { return (level + 1) % kLevelsAStage == 0; }
  bool IsBeforeBreakthrough() const { return IsBeforeBreakthrough(Track().Num); }
  int NextChance() const;                 // per cent
  _Reword_Item PriceAt(int level) const;  // of the attempt to leave it
  _Reword_Item NextPrice() const { return PriceAt(Track().Num); }
  bool CanRaise() const;
  AttemptPress Raise(int count) const;

  // The tickets for a reroll; none where no open line would be rolled.
  std::vector<_Reword_Item> RollPrice(const Locks& locks) const;
  PaidAction Rolling(const Locks& locks) const;
  bool Roll(const Locks& locks) const { return Rolling(locks).Run(); }

  std::vector<_Reword_Item> LinePrice() const;
  bool New_Open_Option() const;
};
std::span<const AwakeningKind> AwakeningKinds();  // weapon, soul, transcendence, immortality

int Awakening_Lock_Count();  // how many lines may be locked in a reroll
// The lines of all tracks that have a pattern, and the bonus in per cent that so many give to the options it boosts.
int PatternCount(문양 pattern);
int Awakening_Set_Patten(문양 pattern, int count);
// Fills the slots of all options.
void Awakening_Ability_Apply();
