#include "progress/achievements.h"

#include "growth/relics/statues/statue_state.h"
#include "modes/mine/mine_state.h"
#include "progress/mission.h"
#include "server/data_manager.h"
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

// These stand where the game's state stands.
constexpr std::array kBySynergies{속성검사, 속성전문가, 검성, 검제, 검신};
constexpr std::pair<AchievementType, int> kByStatues[]{{조각사, 12}, {조각전문가, 24}, {조각의달인, 36}};  // their step

const OnDeed kCounts([](Deed deed, int number) {
  Mission& mission = Game().Of<Mission>();
  bool changed = false;
  for (const Counting& row : kCountings) changed |= row.by.Count(deed, number) > 0 && mission.Raise(row.type);
  if (changed) DataManager::instance->Server_Save();
  if (deed == Deed::StatueRaised) mission.StatueMissionCheck();
  if (deed != Deed::SynergiesHeld) return;
  for (const AchievementType type : kBySynergies) mission.Set(type, number);
});

}  // namespace

bool Achievements::Raise(AchievementType type) {
  const Counting* counting = std::ranges::find(kCountings, type, &Counting::type);
  if (counting == std::end(kCountings)) return false;
  Achievement& achievement = Of(type);
  if (achievement.Count >= counting->cap || (achievement.IsClear && !counting->after_claim)) return false;
  ++achievement.Count;
  return true;
}

void Achievements::Set(AchievementType type, int count) {
  Achievement& achievement = Of(type);
  achievement.Count = achievement.IsClear && std::ranges::count(kBySynergies, type) == 0 ? 0 : count;
}

void Achievements::StatueMissionCheck() {
  for (const auto& [type, step] : kByStatues) {
    const auto& statues = Game().Of<StatueState>().Statue;
    Set(type, static_cast<int>(std::ranges::count_if(statues, [step](int reached) { return reached >= step; })));
  }
}
