#include "growth/weapon/weapon.h"

#include "engine/base/numbers.h"
#include "growth/mercenaries/mercenary_state.h"
#include "growth/weapon/specificity.h"
#include "growth/weapon/weapon_texts.h"
#include "player/costume/costume_pictures.h"
#include "server/play.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"

namespace {

constexpr int kLastTierOfTraitPoints = 50, kTraitPointsALevel = 2;

void ApplyLevel(Weapon& weapon, int& level) {
  if (level > Weapon::kTopLevel && weapon.Weapon_Type < weapon.LastTier()) {
    level = 0;
    ++weapon.Weapon_Type;
    Game().Of<MercenaryState>().Soldier_Weapon_Get_Point(weapon.Weapon_Type);
  }
  if (weapon.Weapon_Type <= kLastTierOfTraitPoints) {
    engine::Property<int>& points = Game().Of<Specificity>().Specificity_Current_point;
    points = engine::AddClamped(*points, kTraitPointsALevel);
  }
}

}  // namespace

Weapon::Weapon() {
  reinforce_Level.SetEffect([this](int& level) {
    if (IsInPlay()) ApplyLevel(*this, level);
    Update_Weapon_Info();
  });
}

int Weapon::reinforcement_probability(int level) const {
  constexpr int kByFiveLevels[]{90, 80, 70, 60, 50, 45, 40, 35, 30, 25};
  const int base = level <= 1 ? 100 : level > kTopLevel ? 0 : kByFiveLevels[(level - 1) / 5];
  return std::clamp(base + Get_BonusPercent(Fail_Count), 0, 100);
}

int Weapon::GetCoverStoneCount() const {
  // Half of the tier's promotion, and a fixed amount below and above these tiers.
  constexpr int kFirstTier = 18, kLastTier = 224, kBelow = 100'000, kAbove = 1'500'000;
  if (Weapon_Type < kFirstTier) return kBelow;
  if (Weapon_Type > kLastTier) return kAbove;
  return weaponinfo_list.at(Weapon_Type).pay_coverstone / 2;
}

std::optional<int> Weapon::SwordOfTier(int tier) {
  // Thirty weapons of other kinds stand between the first 48 swords and the last ten.
  constexpr int kFirstSwords = 48, kSwords = 58, kOthers = 30;
  const int sword = tier / kTiersASword;
  if (tier < 0 || sword >= kSwords) return std::nullopt;
  return sword < kFirstSwords ? sword : sword + kOthers;
}

engine::Picture Weapon::Weapon_Type_To_Sword_Imgs(int tier) {
  const std::optional<int> sword = SwordOfTier(tier);
  return sword ? CostumePicture(Costume_Parts_Type::무기, *sword) : engine::Picture();
}

std::string TierNeeded(int tier) {
  const Weapon& weapon = Game().Of<Weapon>();
  return weapon.Weapon_Type >= tier ? "" : GearText("무기탭_선택조건알림", weapon.Get_weaponInfo_Name(tier), tier);
}

std::string Weapon::Get_weaponInfo_Name(int tier) const {
  const WeaponInfo& info = weaponinfo_list.at(tier);
  return Publiclibrary::Global_To_Direct_Context(info.weapon_name_ko, info.weapon_name_en);
}
