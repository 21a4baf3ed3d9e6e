/*
 * Works out the player's maximum health, defence and evasion from the slots of CalculateManager.
 * Get_HP drives the health part: it adds the flat amounts, raises them by the combined stat
 * percentage, multiplies by the weapon's percentage and raises the result by the combined final
 * percentage. The helpers below it each deliver one of these amounts or percentages. Defence and
 * evasion are separate sums that do not pass through that chain.
 */
#include "player/stats/formulas/terms.h"

BigInteger CalculateManager::Get_HP() const {
  constexpr int kLeast = 10;
  BigInteger health = HP_Cal() + 순수HP_Cal();
  RaiseByParts(health, 종합능력치HP_Cal());
  // The weapon's percentage is a factor here and not a bonus: 200 doubles the health, and 0 would
  // wipe it out. Starting from 1,000, a stat percentage of 50 gives 1,500, a weapon value of 200
  // gives 3,000 and a final percentage of 10 gives 3,300.
  health = std::max<BigInteger>(health, kLeast) * Parts(Weapon_HP_Cal(), 100) / 10000;
  RaiseByParts(health, 종합최종HP_Cal());
  // The least value is applied again because a weapon value below 100 or a negative final
  // percentage can push the amount under it once more.
  return std::max<BigInteger>(health, kLeast);
}

// Health
double CalculateManager::능력치HP_Cal() const {
  return Sum<double>(ability_Stat_HP, armor_Pendant_HP, offering_HP, relics_10_HP, armor_Helmet_HP,
                     Pet_Ability_Up_HP_Cal(), passive_StatHP, LimitBreak(Ablity_type::능력치HP),
                     specificity_컨버전_4단계_능력치HP감소, specificity_컨버전_5단계_능력치HP감소,
                     specificity_컨버전_6단계_능력치HP감소, potential_능력치HP, _신물주입_8_능력치HP,
                     _방어구초월_투구_능력치HP, _방어구초월_팬던트_능력치HP, _방어구초월_투구Lv2_능력치HP,
                     _방어구초월_팬턴트Lv2_능력치HP);
}

double CalculateManager::향상된능력치HP_Cal() const {
  return Sum<double>(ability_Stat_HP_UP, offering_StatHP_Up, middleSeltery_statHP_UP,
                     LimitBreak(Ablity_type::향상된능력치HP), passive_StatHP_Up, corrosion_SealSoul_향상된능력치HP,
                     _신물단계_8_향상된능력치HP, _방어구초월_향상된능력치HP);
}

double CalculateManager::각성된능력치HP_Cal() const {
  return Sum<double>(improved_SealSoul_StatHP, rune_Awakened_StatHP, corrosion_Find_각성된능력치HP,
                     corrosion_SealSoul_각성된능력치HP, _방어구초월_각성된능력치HP);
}

double CalculateManager::향상된최종HP_Cal() const {
  return Sum<double>(ability_Final_HP_UP, LimitBreak(Ablity_type::향상된최종HP), newSmeltery_Final_HP_UP,
                     passive_FinalHP_Up, playerStat_Final_HP_UP, rune_Improved_FinalHP_Up, rune_Awakend_FinalHP_Up,
                     corrosion_Find_향상된최종HP, _방어구초월_향상된최종HP, _Passive_4_향상된최종HP);
}

double CalculateManager::최종HP_Cal() const {
  return Sum<double>(ability_Final_HP,
                     Add(relics_2_HP, relics_7_Final_HP, armor_Shield_HP, armor_Shield_Lv2_HP, conversion_HP_Lv2,
                         conversion_HP, conversion_HP_Lv4, conversion_HP_Lv5),
                     mine_Blue_Bonus_Stat, armor_Pendant_Lv2_FinalHP, passive_FinalHP, middleSeltery_FinalHP,
                     sealSoul_FinalHP, LimitBreak(Ablity_type::최종HP), specificity_컨버전_7단계_최종HP감소,
                     specificity_컨버전_8단계_최종HP감소, specificity_컨버전_9단계_최종HP감소, _방어구초월_방패_최종HP,
                     _방어구초월_반지_최종HP, _방어구초월_방패Lv2_최종HP, _방어구초월_반지Lv2_최종HP);
}

// The 감소 slots are added like the rest, so they lower health only when they hold negative values.
BigInteger CalculateManager::HP_Cal() const {
  return Sum<BigInteger>(stat_HP, pandea_Stat_HP, stat_Base_HP, newFinds_HP, smeltery_HP, armor_Ring_Lv2_HP, status_HP,
                         relics_1_HP, specificity_컨버전_1단계_HP감소, specificity_컨버전_2단계_HP감소,
                         specificity_컨버전_3단계_HP감소);
}

BigInteger CalculateManager::순수HP_Cal() const {
  // The wisdom bonus is cut to a whole number before it joins. Get_HP adds this sum before any
  // percentage, so it is raised just like HP_Cal.
  return Sum<BigInteger>(offering_Pure_HP, potential_PureHP, engine::TruncateBig(_스승의지혜_순수HP),
                         specificSword_순수HP증가);
}

double CalculateManager::종합능력치HP_Cal() const {
  // The percentages raise one another in turn: 100, 50 and 20 give 150 and then 180. If the first
  // is 0, the other two add nothing.
  return Raised(능력치HP_Cal(), 향상된능력치HP_Cal(), 각성된능력치HP_Cal());
}

double CalculateManager::종합최종HP_Cal() const { return Raised(최종HP_Cal(), 향상된최종HP_Cal()); }

double CalculateManager::Weapon_HP_Cal() const {
  // In float the fraction survives: 125 raised by 1 is 126.25, which Get_HP uses as 12,625
  // hundredths.
  return Raised(float(OfWeapon(&Weapon::Get_weaponInfo_HP)), awakened_SealSoul_Weapon_Current_HP);
}

// Defence
double CalculateManager::Get_Armor() const {
  return Sum<double>(ability_Armor, Add(stat_Armor, relics_4_Armor, armor_Shield_Armor, armor_Shield_Lv2_Armor),
                     SwordProperty_Buff_방어력마법방어력증가());
}

double CalculateManager::Get_MagicArmor() const {
  return Sum<double>(
      ability_MagicArmor,
      Add(relics_8_MagicArmor, armor_Shield_MagicArmor, armor_Ring_MagicArmor, armor_Shield_Lv2_MagicArmor),
      SwordProperty_Buff_방어력마법방어력증가());
}

float CalculateManager::Evasionrate() const {
  return Sum<float>(relics_9_Evasionrate, armor_Shield_Evasionrate, float(ability_Evasion), float(_스승의지혜_회피율));
}

float CalculateManager::받는피해경감() const { return Sum<float>(offering_받는피해경감, specificSword_받는피해경감); }
// Turns the sum into a share with diminishing returns: 200 gives 0.2 and 800 gives 0.5. For sums
// from 0 up it stays below 1.
float CalculateManager::Get_Evasionrate() const { return Evasionrate() / (Evasionrate() + 800); }
