/*
 * Builds the critical damage percentage and the critical rate. The damage path starts at the
 * weapon: its own critical value and the flat weapon bonuses pass through five raises in
 * Get_Weapon_CriticalDamage, and the outcome becomes one term of the flat sum in 치명타피해량_Cal, which
 * Get_Critical_Damage_Cal raises through five more stages. The stage methods total the bonuses
 * that belong together. Everything is computed afresh from the current fields, and no field is
 * assigned.
 */
#include "player/stats/formulas/terms.h"

// Weapon bonuses are raised twice on this path, once inside 종합무기치명타피해량_Cal and again here with the
// other terms. The percentage is a whole number after each stage, so changing the order of the
// stages can change the last digits.
BigInteger CalculateManager::Get_Critical_Damage_Cal() const {
  BigInteger percent = 치명타피해량_Cal();
  // Kept apart from the loop because it uses the default scale, while the stages below pass 1.
  RaiseByParts(percent, 현재치명타피해량_Cal());
  // A braced list needs a single element type, and 초월된치명타피해량_Cal returns float, so it is
  // converted; without the conversion this would not compile.
  for (const double raise :
       {최종치명타피해량_Cal(), 향상된치명타피해량_Cal(), 각성된치명타피해량_Cal(), double{초월된치명타피해량_Cal()}}) {
    RaiseByParts(percent, raise, 1);
  }
  return percent;
}

// The 100 is the plain hit, so with every bonus at zero the result is 100 percent. The two values
// passed through Truncate are cut to whole numbers one by one: 0.6 and 0.7 add 0 here, not 1.
BigInteger CalculateManager::치명타피해량_Cal() const {
  return Add(100, stat_Critical_Dmg, sword_Critical_Dmg, mine_Blue_Critical_Damage, 종합무기치명타피해량_Cal(),
             mine_Red_Bonus_Stat, conversion_Critical_Dmg, conversion_Critical_Dmg_Lv2, relics_1_Critical_Dmg,
             offering_Critical_Dmg, armor_Helmet_Dmg, armor_Helmet_Lv2_CriticalDmg, smeltery_Critical_Dmg,
             Pet_Ability_Up_CriticalDamage_Cal(), History_Critical_Dmg_Synergy(),
             engine::Truncate<int64_t>(ability_Critlcal_Damage), middleSmeltery_Critical_Dmg,
             engine::Truncate<int64_t>(LimitBreak(Ablity_type::치명타피해량)));
}

// The weapon's value joins the flat bonuses first, so both get all five raises. The base has no
// 100 in it, since 치명타피해량_Cal adds that once; a second one here would be raised as well and count
// on top.
BigInteger CalculateManager::Get_Weapon_CriticalDamage(int weaponDamage) const {
  BigInteger percent = 순수무기치명타피해량_Cal() + weaponDamage;
  for (const double raise : {현재무기치명타피해량_Cal(), 최종무기치명타피해량_Cal(), 향상된무기치명타피해량_Cal(),
                             각성된무기치명타피해량_Cal(), 초월된무기치명타피해량_Cal()}) {
    RaiseByParts<int>(percent, raise);
  }
  return percent;
}

// Each milestone reached adds its bonus on top of the earlier ones. Five offerings give 50 for the
// count plus 40, 40 and 45, so 175; twenty give 200 plus 400, so 600. Beyond 20, a further
// offering adds just 10.
int CalculateManager::History_Critical_Dmg_Synergy() const {
  constexpr std::pair<int, int> kMilestones[] = {{1, 40},  {3, 40},  {5, 45},  {7, 45},
                                                 {10, 50}, {13, 50}, {16, 65}, {20, 65}};
  const int offerings = Offerings(1);
  int percent = offerings * 10;
  for (const auto& [milestone, bonus] : kMilestones) {
    if (milestone <= offerings) percent += bonus;
  }
  // percent raises the stored history_Critical_Dmg and is not added to it. The int return type
  // drops any fraction left over.
  return Raised(history_Critical_Dmg, percent, Statue(2));
}

// Critical damage
double CalculateManager::현재치명타피해량_Cal() const {
  return Sum<double>(awakened_sealSoul_Current_Critical_Dmg_Up, weapon_영혼각성_현재치명타데미지증가,
                     passive_Current_Critical_Dmg, rune_Improved_Current_Critical_Dmg,
                     rune_Awakend_Current_Critical_Dmg, weapon_초월각성_현재치명타데미지,
                     corrosion_Find_현재치명타피해량, _방어구초월_현재치명타피해량, _스승의지혜_현재치명타피해량);
}

double CalculateManager::최종치명타피해량_Cal() const {
  return Sum<double>(
      ability_Final_Critlcal_Damage, relics_7_Final_Critical_Dmg, armor_Helmet_Final_Dmg, newFinds_Final_Critical_Dmg,
      smeltery_Final_Critical_Dmg, passive_Final_Critical_Dmg, mine_Indigo_Final_Critical_Damage,
      mine_Indigo_Bonus_Stat, middleSmeltery_Final_Critical_Dmg, newSmeltery_Final_Critical_Dmg,
      sealSoul_Final_Critical_Dmg, LimitBreak(Ablity_type::최종치명타피해량), specificity_컨버전_1단계_최종치명타피해량,
      specificity_컨버전_2단계_최종치명타피해량, specificity_컨버전_3단계_최종치명타피해량, mine_Blue_Star_Bonus_Stat,
      SwordProperty_Buff_최종치명타피해량증가(), mine_Indigo_Star_FinalCrticalDmg, improved_SealSoul_Final_Critical_Dmg,
      pet_MoRi_Final_Critical_Dmg, potential_최종치명타피해량, _신물주입_5_최종치명타피해량);
}

double CalculateManager::향상된치명타피해량_Cal() const {
  return Sum<double>(middleSmeltery_Final_Critical_Dmg_UP, ability_Final_Critlcal_Damage_UP,
                     Job_Retention_Effect_FinalcriticalDamage_Up_조각상시너지(), newSmeltery_Final_Critical_Dmg_Up,
                     sealSoul_Final_Critical_Dmg_Up, passive_Final_Critical_Dmg_Up,
                     LimitBreak(Ablity_type::향상된최종치명타피해량), mine_Blue_Star_Critical_Dmg_UP,
                     HoldingEffect(SoldierType::란제), improved_SealSoul_Final_Critical_Dmg_Up,
                     SwordProperty_Buff_향상된최종치명타피해량증가(), weapon_영혼각성_향상된치명타데미지증가,
                     mine_Green_Awakening_Bonus_Stat, pet_MoRi_Skill_Final_Critical_Dmg_Up,
                     playerStat_Final_Critical_Dmg_Up, rune_Improved_Critical_Dmg_Up, rune_Awakend_Critical_Dmg_Up,
                     corrosion_SealSoul_향상된치명타피해량, _신물단계_5_향상된치명타피해량);
}

double CalculateManager::각성된치명타피해량_Cal() const {
  return Sum<double>(awakened_sealSoul_Awakened_Final_Critical_Dmg, improved_SealSoul_Awakened_Final_Critical_Dmg,
                     mine_AwakenedGreen_FinalCrticalDmg, swordProperty_Buff_45_각성된최종치명타피해량증가,
                     swordProperty_Buff_52_각성된최종치명타피해량증가, swordProperty_Buff_59_각성된치명타피해량,
                     swordProperty_Buff_64_각성된최종치명타피해량, swordProperty_Buff_70_각성된최종치명타피해량,
                     swordProperty_Buff_78_각성된최종치명타피해량, rune_Improved_Awakened_Critical_Dmg,
                     rune_Awakend_Awakened_Critical_Dmg, corrosion_Find_각성된치명타피해량, mine_Blue_초월_Bonus_Stat,
                     weapon_초월각성_각성된치명타데미지, corrosion_SealSoul_각성된치명타피해량,
                     _신물주입_6_각성된치명타피해량, _방어구초월_각성된치명타피해량, _Passive_4_각성된치명타피해량,
                     weapon_불멸각성_각성된치명타피해량증가);
}

float CalculateManager::초월된치명타피해량_Cal() const {
  return Sum<float>(corrosion_SealSoul_초월된치명타피해량, _신물단계_6_초월된치명타피해량,
                    _크리스탈세공_초월된치명타피해량, mine_Blue_초월된치명타피해량,
                    weapon_불멸각성_초월된치명타피해량증가);
}

// These are flat points, added up as 64-bit integers and joined to the weapon's own value before
// any raise. With both at zero, the five weapon stages have nothing to raise.
int64_t CalculateManager::순수무기치명타피해량_Cal() const {
  return Sum<int64_t>(specificity_스테이터스_7단계_순수무기치명타합, specificity_스테이터스_8단계_순수무기치명타합,
                      specificity_스테이터스_9단계_순수무기치명타합, mine_Green_Star_Bonus_Stat,
                      sealSoul_Weapon_Critical_Dmg_Add, weapon_무기각성_순수무기치명타피해량증가);
}

double CalculateManager::현재무기치명타피해량_Cal() const {
  return Sum<double>(weapon_무기각성_현재무기치명타피해량증가, specificity_현재무기치명타피해량1,
                     specificity_현재무기치명타피해량2, specificity_현재무기치명타피해량3,
                     awakened_sealSoul_Current_Weapon_Critical_Dmg, rune_Current_Weapon_Critical_Dmg,
                     rune_Improved_Current_Weapon_Critical_Dmg, rune_Awakend_Current_Weapon_Critical_Dmg,
                     mine_AwakenedYellow_Final_CurrentWeaponCrticalDmg, corrosion_Find_현재무기치명타피해량,
                     Equipment().현재무기치명타피해량);
}

double CalculateManager::최종무기치명타피해량_Cal() const {
  return Sum<double>(smeltery_Weapon_Critical_Dmg, armor_Helmet_Lv2_Weapon_Final_CriticalDmg,
                     newFinds_Weapon_Final_CriticalDmg, middleSeltery_Weapon_Critical_Dmg,
                     newSeltery_Weapon_Critical_Dmg, mine_Purple_Weapon_Damage, mine_Purple_Bonus_Stat,
                     sealSoul_Weapon_Critical_Dmg, weapon_무기각성_무기치명타피해량증가, specificity_무기치명타피해량1,
                     specificity_무기치명타피해량2, specificity_무기치명타피해량3,
                     awakened_sealSoul_Weapon_Critical_Dmg, rune_Weapon_Critical_Dmg, potential_최종무기치명타피해량);
}

double CalculateManager::향상된무기치명타피해량_Cal() const {
  return Sum<double>(ability_Weapon_Critical_Damage_UP, Job_Retention_Effect_WeaponCriticalDamage_Up_조각상시너지(),
                     middleSeltery_Weapon_Critical_Dmg_UP, newSmeltery_Weapon_Critical_Dmg_UP,
                     sealSoul_Weapon_Critical_Dmg_Up, LimitBreak(Ablity_type::향상된무기치명타피해량),
                     mine_Green_Star_Weapon_Critical_Dmg_UP, improved_SealSoul_Weapon_Critical_Dmg_Up,
                     mine_Gray_Star_Bonus_Stat, awakened_sealSoul_improved_Critical_Dmg_Up, rune_Weapon_Critical_Dmg_Up,
                     mine_Yellow_Awakening_Bonus_Stat, corrosion_Find_향상된무기치명타피해량);
}

double CalculateManager::각성된무기치명타피해량_Cal() const {
  return Sum<double>(mine_Gray_Star_Awakened_Weapon_Critical_Dmg_UP, SwordProperty_Buff_각성된무기치명타피해량증가(),
                     rune_Improved_Awakened_Weapon_Critical_Dmg, rune_Awakend_Awakened_Weapon_Critical_Dmg,
                     weapon_초월각성_각성된무기치명타데미지, corrosion_Find_각성된무기치명타피해량,
                     mine_Indigo_초월_Bonus_Stat);
}

// Uses the same helper as 무기공격력_Cal with a different getter. The value is the weapon's alone;
// bonuses come in later, through Get_Weapon_CriticalDamage.
int CalculateManager::무기치명타피해량_Cal() const { return OfWeapon(&Weapon::Get_weaponInfo_CriticalDamage); }
double CalculateManager::초월된무기치명타피해량_Cal() const { return mine_Indigo_초월된무기치명타피해량; }

BigInteger CalculateManager::종합무기치명타피해량_Cal() const {
  return Get_Weapon_CriticalDamage(무기치명타피해량_Cal());
}

// The sum is not limited here, so a caller that needs a ceiling has to apply it.
float CalculateManager::Get_Critical_Rate() const { return Sum<float>(stat_Critical_Rate, Tier().critical); }
