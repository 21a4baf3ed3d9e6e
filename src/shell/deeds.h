#pragma once
#include "engine/base/numbers.h"
#include "shell/hooks.h"

// What the player has done. Whoever lets him do it tells it once, and needn't know who counts it:
//
//   Tell(Deed::WeaponStrengthened, attempts);
//
// It counts at once, so one that is told in a PaidAction's `change` is saved with it. The number says how many, or what
// stands beside the deed.
enum class Deed {
  // the hero
  LevelReached,  // the level
  TechniqueLearned,
  JobChanged,
  StatsBought,  // levels, for gold
  StatsBoughtForPlatinum,
  StatsBoughtForSoulStones,
  CollectionsClaimed,
  OutfitMatched,
  // his fight
  MonsterKilled,
  MonsterExecuted,
  BossDefeated,
  BossPatternsRead,
  WasAway,  // minutes
  // his growth
  WeaponStrengthened,  // attempts, as for all that is raised by chance
  WeaponLevelGained,
  WeaponFailed,  // so many times in a row
  WeaponAwakened,
  ArmourStrengthened,
  PetStrengthened,
  MercenaryStrengthened,
  MercenaryRequestPaid,
  ArcanaDrawn,
  GlyphsStrengthened,
  AbilityLimitBroken,
  BlackMarketBought,
  OfferingsRaised,
  CommonFindsDrawn,
  RelicsRemembered,
  // the modes
  GoldCaveFinished,    // runs
  GoldCaveDamaged,     // the power of ten that a run's damage has reached
  TrainingFinished,    // kills
  TrainingSwept,       // runs
  UnknownManDefeated,  // his floor
  UnknownManPaidSpinel,
  SanctuaryFinished,
  ForestStaminaSpent,
  CaveFloorCleared,
  AltarFloorCleared,
  SkyIslandFloorCleared,
  SchoolFloorCleared,
  MineFloorCleared,
  TowerFloorCleared,  // the floor
  MiningBegun,        // its level
  BusyMineVisited,
  GemsDrawn,
  GemBought,  // its number
  DuelBegun,
  WisdomRanked,  // the rank
  GuildRaidEntered,
  GuildRaidFinished,  // the grade of the damage
  GuildWarFought,
  // shops
  GoldBoxTaken,
  DailyGiftTaken,  // any other of the day's boxes
  AbilityStonesSoldOut,
  MileageSpent,
  EggsRedrawn,
  EggsBought,
  SpinelJackpot,
  SoulStoneJackpot,
  MercenaryMarkJackpot,
  AbilityStoneJackpot,
  // the rest
  PlayerLiked,
  MastersSeen,
  IconsUnfolded,
  MissionsClaimed,
  EventGoodsBought,
  RouletteSpun,
};

// For who counts: each deed, when it is told.
using OnDeed = Hook<struct DeedMoment, Deed, int /*number*/>;

inline void Tell(Deed deed, int number = 1) { OnDeed::Run(deed, number); }

// A deed in the table of who counts it, each row of which is a counter and what feeds it:
//
//   constexpr struct { Counter counter; CountedDeed by; } kCounted[]{{Counter::Runs, Deed::GoldCaveFinished}, …};
//   const OnDeed kCounts([](Deed deed, int number) { CountBy(kCounted, deed, number, Count); });
struct CountedDeed {
  static constexpr int kLeast = std::numeric_limits<int>::min(), kMost = std::numeric_limits<int>::max();
  explicit(false) constexpr CountedDeed(Deed counted, int for_each = 1, int least = kLeast, int most = kMost)
      : deed(counted), times(for_each), from(least), to(most) {}

  Deed deed;
  int times;     // for each that is told; 0: once for all of them
  int from, to;  // the number that is told lies within these

  // What it comes to if this is the one that was told.
  int Count(Deed told, int number) const {
    if (told != deed || number < from || number > to) return 0;
    return times == 0 ? 1 : engine::MultiplyClamped(number, times);
  }
};

// Counts once for all that are told together, and only with a number within these limits.
constexpr CountedDeed Once(Deed deed, int from = CountedDeed::kLeast, int to = CountedDeed::kMost) {
  return {deed, 0, from, to};
}

// Hands `count` each counter that the deed feeds, and how many it adds.
void CountBy(const auto& table, Deed deed, int number, auto count) {
  for (const auto& [counter, by] : table) {
    if (const int added = by.Count(deed, number)) count(counter, added);
  }
}
