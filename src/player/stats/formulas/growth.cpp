/*
 * Totals what weapon traits, pets, relic finds and jobs contribute to the player's stats. The
 * sword and specificity getters add up a fixed set of CalculateManager slots or hand back a single
 * one, and nothing is cached here, so a changed slot shows on the next call. Pet, history and job
 * values are also raised by percentages that come from pet abilities, relic offerings or statues.
 * The health, bonus attack and stage formulas take several of these totals in as terms of their
 * own sums.
 */
#include "player/stats/formulas/terms.h"

// What the element synergies and weapon traits give together
float CalculateManager::SwordProperty_Buff_모험가공격속도증가() const {
  return Sum<float>(swordProperty_Buff_5_모험가공격속도증가, swordProperty_Buff_11_모험가공격속도증가);
}

// With whole-number slots the 64-bit total is clamped to the range of int at the end instead of
// wrapping: two slots of 2,000,000,000 give 2,147,483,647. The other Sum<int> getters here work
// the same way.
int CalculateManager::SwordProperty_Buff_경험치획득량증가() const {
  return Sum<int>(swordProperty_Buff_1_경험치획득량증가, swordProperty_Buff_7_경험치획득량증가,
                  swordProperty_Buff_13_경험치획득량증가, swordProperty_Buff_19_경험치획득량증가);
}

int CalculateManager::SwordProperty_Buff_골드획득량증가() const {
  return Sum<int>(swordProperty_Buff_2_골드획득량증가, swordProperty_Buff_8_골드획득량증가,
                  swordProperty_Buff_14_골드획득량증가, swordProperty_Buff_20_골드획득량증가);
}

int CalculateManager::SwordProperty_Buff_스피넬획득확률증가() const {
  return Sum<int>(swordProperty_Buff_3_스피넬획득확률증가, swordProperty_Buff_9_스피넬획득확률증가,
                  swordProperty_Buff_15_스피넬획득확률증가);
}

// One total serves both defences: Get_Armor and Get_MagicArmor each add it as a flat amount, so a
// slot added here raises both.
int CalculateManager::SwordProperty_Buff_방어력마법방어력증가() const {
  return Sum<int>(swordProperty_Buff_4_방어력마법방어력증가, swordProperty_Buff_10_방어력마법방어력증가);
}

int CalculateManager::SwordProperty_Buff_최소최대데미지증가() const {
  return Sum<int>(swordProperty_Buff_6_최소최대데미지증가, swordProperty_Buff_12_최소최대데미지증가,
                  swordProperty_Buff_16_최소최대데미지증가, swordProperty_Buff_21_최소최대데미지증가);
}

int CalculateManager::SwordProperty_Buff_최종최소최대데미지증가() const {
  return swordProperty_Buff_42_최종최소쇠대데미지증가;
}

int CalculateManager::SwordProperty_Buff_최종공격력증가() const {
  return Sum<int>(swordProperty_Buff_17_최종공격력증가, swordProperty_Buff_22_최종공격력증가,
                  swordProperty_Buff_25_최종공격력증가, swordProperty_Buff_29_최종공격력증가,
                  swordProperty_Buff_33_최종공격력증가);
}

int CalculateManager::SwordProperty_Buff_최종치명타피해량증가() const {
  return Sum<int>(swordProperty_Buff_18_최종치명타피해량증가, swordProperty_Buff_23_최종치명타피해량증가,
                  swordProperty_Buff_26_최종치명타피해량증가, swordProperty_Buff_30_최종치명타피해량증가,
                  swordProperty_Buff_34_최종치명타피해량증가);
}

// This is a term of 스테이지피해량, the first link of the stage damage chain, so the later percentages in
// 종합스테이지피해량 raise it as well.
int CalculateManager::SwordProperty_Buff_스테이지피해량증가() const {
  return Sum<int>(swordProperty_Buff_24_스테이지피해량증가, swordProperty_Buff_27_스테이지피해량증가,
                  swordProperty_Buff_31_스테이지피해량증가, swordProperty_Buff_35_스테이지피해량증가);
}

int CalculateManager::SwordProperty_Buff_모험가최종데미지증가() const {
  return Sum<int>(swordProperty_Buff_28_모험가최종데미지증가, swordProperty_Buff_32_모험가최종데미지증가,
                  swordProperty_Buff_36_모험가최종데미지증가, swordProperty_Buff_43_모험가최종데미지증가);
}

int CalculateManager::SwordProperty_Buff_향상된최종공격력증가() const {
  return Sum<int>(swordProperty_Buff_37_향상된최종공격력증가, swordProperty_Buff_40_향상된최종공격력증가,
                  swordProperty_Buff_47_향상된최종공격력증가, swordProperty_Buff_54_향상된최종공격력);
}

int CalculateManager::SwordProperty_Buff_향상된최종치명타피해량증가() const {
  return Sum<int>(swordProperty_Buff_38_향상된최종치명타피해량증가, swordProperty_Buff_41_향상된최종치명타피해량증가,
                  swordProperty_Buff_48_향상된최종치명타피해량증가, swordProperty_Buff_55_향상된치명타피해량);
}

int CalculateManager::SwordProperty_Buff_영혼공격력증가() const { return swordProperty_Buff_39_영혼공격력증가; }
int CalculateManager::SwordProperty_Buff_현재영혼공격력증가() const { return swordProperty_Buff_46_현재영혼공격력증가; }

int CalculateManager::SwordProperty_Buff_각성된최종공격력증가() const {
  return Sum<int>(swordProperty_Buff_44_각성된최종공격력증가, swordProperty_Buff_51_각성된최종공격력증가,
                  swordProperty_Buff_58_각성된최종공격력, swordProperty_Buff_63_각성된최종공격력,
                  swordProperty_Buff_69_각성된최종공격력, swordProperty_Buff_77_각성된최종공격력);
}

int CalculateManager::SwordProperty_Buff_각성된최종치명타피해량증가() const {
  return Sum<int>(swordProperty_Buff_45_각성된최종치명타피해량증가, swordProperty_Buff_52_각성된최종치명타피해량증가,
                  swordProperty_Buff_59_각성된치명타피해량, swordProperty_Buff_64_각성된최종치명타피해량,
                  swordProperty_Buff_70_각성된최종치명타피해량, swordProperty_Buff_78_각성된최종치명타피해량);
}

int CalculateManager::SwordProperty_Buff_각성된무기공격력증가() const {
  return Sum<int>(swordProperty_Buff_49_각성된무기공격력증가, swordProperty_Buff_56_각성된무기공격력,
                  swordProperty_Buff_61_각성된무기공격력, swordProperty_Buff_67_각성된무기공격력,
                  swordProperty_Buff_75_각성된무기공격력);
}

int CalculateManager::SwordProperty_Buff_각성된무기치명타피해량증가() const {
  return Sum<int>(swordProperty_Buff_50_각성된무기치명타피해량증가, swordProperty_Buff_57_각성된무기치명타피해량,
                  swordProperty_Buff_62_각성된무기치명타피해량, swordProperty_Buff_68_각성된무기치명타피해량,
                  swordProperty_Buff_76_각성된무기치명타피해량);
}

int CalculateManager::SwordProperty_Buff_최종영혼공격력증가() const {
  return Sum<int>(swordProperty_Buff_53_최종영혼공격력증가, swordProperty_Buff_60_최종영혼공격력,
                  swordProperty_Buff_65_최종영혼공격력, swordProperty_Buff_71_최종영혼공격력,
                  swordProperty_Buff_73_최종영혼공격력, swordProperty_Buff_79_최종영혼공격력);
}

// 최종보너스어택데미지_Cal reads these same four slots directly instead of calling this method. A slot of
// this kind that is added or dropped has to change in both places, or the two totals drift apart.
int CalculateManager::SwordProperty_Buff_최종보너스어택데미지() const {
  return Sum<int>(swordProperty_Buff_66_최종보너스어택데미지, swordProperty_Buff_72_최종보너스어택데미지,
                  swordProperty_Buff_74_최종보너스어택데미지, swordProperty_Buff_80_최종보너스어택데미지);
}

float CalculateManager::SpecificitySynergy_최소최대데미지() const {
  return Sum<float>(specificitySynergy_1단계_최소최대데미지, specificitySynergy_2단계_최소최대데미지,
                    specificitySynergy_3단계_최소최대데미지, specificitySynergy_5단계_최소최대데미지,
                    specificitySynergy_6단계_최소최대데미지, specificitySynergy_10단계_최소최대데미지,
                    specificitySynergy_11단계_최소최대데미지, specificitySynergy_12단계_최소최대데미지);
}

float CalculateManager::SpecificitySynergy_향상된영혼공격력() const {
  return Sum<float>(specificitySynergy_7단계_향상된영혼공격력, specificitySynergy_8단계_향상된영혼공격력,
                    specificitySynergy_9단계_향상된영혼공격력);
}

// Pet abilities
int CalculateManager::펫능력치_Cal() const {
  // These points are added together first and only then raised by 펫최종능력치_Cal, so the final
  // percentage acts on the whole sum.
  return Sum<int>(offering_Pet_Ability_Up, pet_Ability_Up, mine_Orange_Star_Pet_Ability);
}

int CalculateManager::펫최종능력치_Cal() const { return newSmeltery_Pet_Ability_Up; }
// Both inputs are int, so the added part is cut to a whole number: 50 raised by 20 gives 60, but 7
// raised by 10 stays 7, because 70 / 100 is 0.
int CalculateManager::Pet_Ability_Cal() const { return Raised(펫능력치_Cal(), 펫최종능력치_Cal()); }
// Raised calculates in the type of the slot itself and the conversion to float comes afterwards,
// so any fraction that the slot's type cannot hold is already gone by then.
float CalculateManager::Pet_Ability_Up_Damage_Cal() const { return Raised(pet_Damage, Pet_Ability_Cal()); }
// The result is one of the terms of 능력치HP_Cal, which means it counts as a health percentage and
// not as a flat amount of health.
float CalculateManager::Pet_Ability_Up_HP_Cal() const { return Raised(pet_HP, Pet_Ability_Cal()); }

int64_t CalculateManager::Pet_Ability_Up_CriticalDamage_Cal() const {
  // Widening first makes Raised work and return in 64 bits. As an int, 2,000,000,000 raised by 50
  // would be clamped to 2,147,483,647 instead of reaching 3,000,000,000.
  return Raised(int64_t{pet_Critical_Dmg}, Pet_Ability_Cal());
}

// Relic finds and jobs, with the offerings and statues that strengthen them
float CalculateManager::History_Damage_Synergy() const {
  // With a unit of 10, each whole hundred of the third offering adds a tenth, and the statue's
  // percentage then acts on the raised value. For a slot of 100, an offering count of 250 gives 2
  // steps and 120, and a statue value of 15 makes that 138.
  return Raised(Raised<10>(history_Damage, Offerings(3)), Statue(2));
}

// Works like History_Damage_Synergy, with the second offering in place of the third but the same
// statue.
float CalculateManager::History_BonusAttack_Damage_Synergy() const {
  return Raised(Raised<10>(history_bonusAttack_Damage, Offerings(2)), Statue(2));
}

float CalculateManager::History_Magic_BonusAttack_Damage_Synergy() const {
  // Each whole hundred of the fifth offering adds three tenths, and no statue takes part. A slot
  // of 10 with 2 steps gives 10 + 10 * 2 * 3 / 10 = 16. Dividing last matters for whole numbers,
  // since 3 / 10 alone would be 0.
  return Sum<float>(history_Magic_BonusAttack_Damage, history_Magic_BonusAttack_Damage * Offerings(5) * 3 / 10);
}

// The five job retention getters all use statue 4, so a change to its value moves them together. A
// statue value of 0 leaves each slot as it is.
int CalculateManager::Job_Retention_Effect_StatDamage_Up_조각상시너지() const {
  return Raised(job_Retention_Effect_StatDamage_Up, Statue(4));
}

int CalculateManager::Job_Retention_Effect_FinalDamage_Up_조각상시너지() const {
  return Raised(job_Retention_Effect_FinalDamage_Up, Statue(4));
}

int CalculateManager::Job_Retention_Effect_WeaponDamage_Up_조각상시너지() const {
  return Raised(job_Retention_Effect_WeaponDamage_Up, Statue(4));
}

int CalculateManager::Job_Retention_Effect_FinalcriticalDamage_Up_조각상시너지() const {
  return Raised(job_Retention_Effect_FinalcriticalDamage_Up, Statue(4));
}

int CalculateManager::Job_Retention_Effect_WeaponCriticalDamage_Up_조각상시너지() const {
  return Raised(job_Retention_Effect_WeaponCriticalDamage_Up, Statue(4));
}
