#include "progress/achievements.h"

#include "modes/mine/mine_state.h"
#include "progress/mission.h"
#include "server/save.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"

namespace {

using enum AchievementType;

constexpr int kNoCap = std::numeric_limits<int>::max();
constexpr bool kAlsoAfterClaim = true;
constexpr int kHighMining = MineState::kMiningLevels - 1, kTopMining = MineState::kMiningLevels;

// What each counts one more for, up to its cap, and mostly only until it is claimed.
constexpr struct Counting {
  AchievementType type;
  CountedDeed by;
  int cap = 1;
  bool after_claim = false;
} kCountings[] = {
    {스피넬의기적, Deed::SpinelJackpot, kNoCap},
    {영혼석의기적, Deed::SoulStoneJackpot, kNoCap},
    {용병의징표의기적, Deed::MercenaryMarkJackpot, kNoCap},
    {어빌리티석의기적, Deed::AbilityStoneJackpot},
    {광산견습생, Once(Deed::MiningBegun, kHighMining)},
    {광산숙련가, Once(Deed::MiningBegun, kHighMining), 10},
    {광산전문가, Once(Deed::MiningBegun, kHighMining), 25},
    {행운의광산, Once(Deed::MiningBegun, kTopMining)},
    {완벽한광산, Once(Deed::MiningBegun, kTopMining), 10},
    {광부왕, Once(Deed::MiningBegun, kTopMining), 50},
    {광산관리인, Once(Deed::MiningBegun, kTopMining), 100},
    {무너진광산, Deed::BusyMineVisited},
    {의문의무기, Once(Deed::WeaponFailed, 5)},
    {해탈한무기, Once(Deed::WeaponFailed, 10)},
    {성공의어머니, Once(Deed::WeaponFailed, 15)},
    {어빌리티갑부, Deed::AbilityStonesSoldOut, kNoCap, kAlsoAfterClaim},
    {수련생, Once(Deed::TrainingFinished, 15), 1, kAlsoAfterClaim},
    {수련가, Once(Deed::TrainingFinished, 21), 1, kAlsoAfterClaim},
    {수련왕, Once(Deed::TrainingFinished, 27), 1, kAlsoAfterClaim},
    {수련광, Once(Deed::TrainingFinished, 30), 1, kAlsoAfterClaim},
    {황금사냥꾼, Once(Deed::GoldCaveDamaged, 32)},
    {황금전문가, Once(Deed::GoldCaveDamaged, 80)},
    {황금파괴자, Once(Deed::GoldCaveDamaged, 116)},
    {황금도굴왕, Once(Deed::GoldCaveDamaged, 151)},
    {황금의제왕, Once(Deed::GoldCaveDamaged, 154)},
    {황금동굴플렉스, Once(Deed::GoldCaveFinished, 20)},
    {레이더, Once(Deed::GuildRaidFinished, 14)},
    {레이드플래너, Once(Deed::GuildRaidFinished, 29)},
    {레이드마스터, Once(Deed::GuildRaidFinished, 44)},
    {레이드학살자, Once(Deed::GuildRaidFinished, 59)},
    {레이드조련사, Once(Deed::GuildRaidFinished, 74)},
    {솔로몬, Once(Deed::WisdomRanked, 1, 1)},
    {전략가, Once(Deed::WisdomRanked, 2, 2)},
    {지식인, Once(Deed::WisdomRanked, 3, 3)},
    {살짝모자른, Once(Deed::UnknownManDefeated, 1, 1)},
    {스피넬재태크, Deed::UnknownManPaidSpinel},
    {추억회상, Deed::RelicsRemembered},
    {정보수집가, Deed::BossPatternsRead},
    {코디네이터, Deed::OutfitMatched, 1, kAlsoAfterClaim},
    {협동레이드소방차, Once(Deed::TowerFloorCleared, 119, 119), 1, kAlsoAfterClaim},
    {클리너, Deed::IconsUnfolded, 1, kAlsoAfterClaim},
    {파랑이좋겠군, Once(Deed::GemBought, 13, 13), 1, kAlsoAfterClaim},
    {고수들, Deed::MastersSeen, 1, kAlsoAfterClaim},
};

bool Raise(const Counting& row) {
  Achievements::Achievement& achievement = Game().Of<Mission>().Of(row.type);
  if (achievement.Count >= row.cap || (achievement.IsClear && !row.after_claim)) return false;
  ++achievement.Count;
  return true;
}

const OnDeed kCounts([](Deed deed, int number) {
  bool changed = false;
  for (const Counting& row : kCountings) changed |= row.by.Count(deed, number) > 0 && Raise(row);
  if (changed) Save();
});

}  // namespace
