/*
 * Calculates physical, magic and bonus attack damage from job skills and equipment, with separate
 * skill shares for adventurers and mercenaries. The Base_ methods yield each kind of damage on its
 * own. The Get_ methods for physical damage, magic damage and their bonus attacks then add a
 * capped part of the opposite kind. They take that part from the Base_ value, because two Get_
 * methods calling each other would never return.
 */
#include "player/stats/formulas/terms.h"

// Physical and magic values lend each other a part of themselves, which adds at most half.
double CalculateManager::Get_Physical_Damage(bool is_Adventurer) const {
  const double physical = Base_Get_Physical_Damage(is_Adventurer);
  // With a physical value of 1,000,000, a magic value of 200 lends 300,000 and gives 1,300,000. A
  // magic value of 1,000 would lend 1,500,000, so the cap of 500,000 applies and the result is
  // 1,500,000.
  return physical + std::min(Base_Get_Magic_Damage() * 1500, physical * 0.5);
}

double CalculateManager::Get_Magic_Damage(bool is_Adventurer) const {
  const double magic = Base_Get_Magic_Damage();
  // The same exchange in reverse: for a magic value of 1,000, a physical value of 10,000 lends
  // 300, while 20,000 would lend 600 and is held to 500.
  return magic + std::min(Base_Get_Physical_Damage(is_Adventurer) * 0.03, magic * 0.5);
}

double CalculateManager::Base_Get_Physical_Damage(bool is_Adventurer) const {
  // Mercenaries get a quarter of the 2_4 skill and nothing from 2_8, while 2_12 has a slot for
  // each side. The total is stored as a whole number.
  const int64_t skills = is_Adventurer ? Add(jobSKill_Physical_2_4_Damage, jobSKill_Physical_2_8_Damage,
                                             jobSKill_Physical_2_12_Damage_모험가)
                                       : Add(jobSKill_Physical_2_12_Damage_용병, jobSKill_Physical_2_4_Damage / 4);
  return 최종물리퍼센트계산(Add(pandea_Physical_Damage, jobSKill_Physical_1_1_Damage, newFinds_Physical_Damage,
                                smeltery_Physical_Damage, skills),
                            0, is_Adventurer);
}

double CalculateManager::Base_Get_Magic_Damage() const {
  // The two percentage groups multiply instead of adding up: a sum of 1,000 with 20 and 10 gives
  // 1,200 and then 1,320, not 1,300.
  return Raised(
      double{Add(pandea_Magic_Damage, jobSKill_Magic_1_1_Magic_Damage, newFinds_Magic_Damage, smeltery_Magic_Damage,
                 midleSmeltery_Magic_Damage, newSmeltery_Magic_Damage, jobSKill_Magic_2_2_Magic_Damage,
                 jobSKill_Magic_1_10_Magic_Damage, jobSKill_Magic_1_14_Magic_Damage)},
      Add(jobSKill_Magic_1_12_Final_Magic_Dmg, jobSKill_Magic_2_4_Final_Magic_Dmg),
      Add(jobSKill_Magic_1_15_Magic_Damage_Up, jobSKill_Magic_1_11_Magic_Damage_Up));
}

double CalculateManager::최종물리퍼센트계산(double Cal, double Final_Value, bool IsAdventurer) const {
  const int64_t skills = IsAdventurer
                             ? Add(jobSKill_Physical_2_5_Final_Damage, jobSKill_Physical_2_10_Final_Damage_모험가,
                                   jobSKill_Physical_2_13_Final_Damage_모험가)
                             : Add(jobSKill_Physical_2_10_Final_Damage_용병, jobSKill_Physical_2_5_Final_Damage / 4,
                                   jobSKill_Physical_2_13_Final_Damage_용병);
  // Final_Value joins as further percentage points next to the skills, so a caller with nothing to
  // add passes 0.
  const double percent = Add(jobSKill_Physical_1_5_Final_Damage, midleSmeltery_Final_Physical_Damage, Final_Value,
                             jobSKill_Physical_1_10_Final_Damage, skills);
  // The ability and limit break percentages raise the percentage, not the damage, and so do
  // nothing while it is 0. With a Cal of 1,000, a percent of 50 raised by 20 is 60, which gives
  // 1,600, and an improved bonus of 10 makes that 1,760.
  return Raised(Cal, Raised(percent, ability_PhysicalDamage_Up + LimitBreak(Ablity_type::향상된최종물리데미지)),
                Add(jobSKill_Physical_1_8_Improved_Damage_UP, jobSKill_Physical_1_11_Improved_Damage_UP));
}

// Of the job skills that name no share of their own, mercenaries have a quarter.
BigInteger CalculateManager::Get_Skilled_Physical_Critical_Damage_Cal(bool IsAdventurer) const {
  const int share = IsAdventurer ? 1 : 4;
  // The base of 200 applies even without any skill. Each shared skill is divided by itself, so
  // with whole-number slots two skills of 50 bring a mercenary 12 + 12 = 24 and not 25.
  const BigInteger skilled =
      Add(200, jobSKill_Physical_1_4_Skilled_Critical_Dmg, jobSKill_Physical_1_13_Skilled_Critical_Dmg,
          jobSKill_Physical_2_3_Skilled_Critical_Dmg / share, jobSKill_Physical_2_6_Skilled_Critical_Dmg / share);
  return Raised(skilled, Add(pet_Final_Physical_Critical_Dmg, jobSKill_Physical_1_14_Final_Skilled_Critical_Dmg,
                             IsAdventurer ? jobSKill_Physical_2_9_Final_Skilled_Critical_Dmg_모험가
                                          : jobSKill_Physical_2_9_Final_Skilled_Critical_Dmg_용병));
}

BigInteger CalculateManager::Get_Skilled_Physical_Bonus_Damage_Cal(bool isAdventurer) const {
  const BigInteger skilled = Base_Get_Skilled_Physical_Bonus_Damage_Cal(isAdventurer);
  // A tenth of the magic bonus attack is lent, up to half of the skilled value. For a skilled
  // value of 300, a magic value of 1,000 adds 100, while 2,000 would add 200 and is cut to 150.
  return skilled + std::min<BigInteger>(engine::TruncateBig(Base_Get_Magic_BonusAttack_Damage() * 0.1), skilled / 2);
}

int CalculateManager::Base_Get_Skilled_Physical_Bonus_Damage_Cal(bool isAdventurer) const {
  // The leading 200 is the base that Get_Magic_BonusAttack_Damage takes off again, so the two
  // numbers have to change together.
  return To<int>(
      Add(200, specificity_보너스어택_7단계_숙련된보너스어택데미지, specificity_보너스어택_8단계_숙련된보너스어택데미지,
          specificity_보너스어택_9단계_숙련된보너스어택데미지, jobSKill_Physical_2_2_Skilled_BonusAttack_Critical_Dmg,
          jobSKill_Physical_2_7_Skilled_BonusAttack_Dmg,
          isAdventurer ? jobSKill_Physical_2_11_Skilled_BonusAttack_Dmg_모험가
                       : jobSKill_Physical_2_11_Skilled_BonusAttack_Dmg_용병));
}

double CalculateManager::Get_Magic_BonusAttack_Damage(bool isAdventurer) const {
  const double damage = Base_Get_Magic_BonusAttack_Damage();
  const double skills = Base_Get_Skilled_Physical_Bonus_Damage_Cal(isAdventurer) - 200;
  // The 3,000 is the removed base of 200 times 15, so the lent amount equals 15 times the full
  // skilled value: 260 gives 60 * 15 + 3,000 = 3,900. It applies up to half of the magic damage,
  // so 10,000 becomes 13,900 but 6,000 only 9,000.
  return damage + std::min(damage * 0.5, skills * 15 + 3000);
}

double CalculateManager::Base_Get_Magic_BonusAttack_Damage() const {
  // The final percentage counts in whole hundredths: 12.345 becomes 1,234 parts, which raises
  // 10,000 to 11,234.
  return Raised<10000>(마법보너스데미지_Cal(), Parts<int>(최종마법보너스데미지_Cal(), 100));
}

// Job skills: physical and magic hits
int CalculateManager::Get_Awaked_Physical_Critical_Damage_Cal() const {
  // The constant is the value that remains when the skill slots are 0; the two magic critical sums
  // below carry theirs in the same way.
  return Sum<int>(jobSKill_Physical_Awakened_Critical_Dmg, jobSKill_Physical_1_12_Awakened_Critical_Dmg,
                  jobSKill_Physical_1_15_Awakened_Critical_Dmg, 350);
}

int CalculateManager::Get_Magic_Critical_Damage_Cal() const {
  return Sum<int>(jobSKill_Magic_1_4_Magic_Critical_Dmg, jobSKill_Magic_1_8_Magic_Critical_Dmg,
                  jobSKill_Magic_2_10_Magic_Critical_Dmg, 110);
}

int CalculateManager::Get_Skilled_Magic_Critical_Damage_Cal() const {
  return Sum<int>(jobSKill_Magic_1_9_Magic_Skilled_Critical_Dmg, jobSKill_Magic_1_13_Skilled_Magic_Critical_Dmg, 150);
}

int CalculateManager::Get_Soldier_BonusAttack_Damage_Cal() const { return 50; }

// Bonus attack
double CalculateManager::보너스어택데미지_Cal() const {
  return Sum<double>(bonusAttack_Damage, relics_3_bonusAttack_Damage, relics_9_bonusAttack_Damage,
                     History_BonusAttack_Damage_Synergy(), float(ability_BonusAttack_Damage),
                     float(LimitBreak(Ablity_type::보너스어택데미지)), sealSoul_bonusAttack_Damage,
                     mine_AwakenedOrange_Final_BonusAttackDmg, _방어구초월_보너스어택데미지);
}

double CalculateManager::최종보너스어택데미지_Cal() const {
  return Sum<double>(specificity_보너스어택_1단계_최종보너스어택데미지,
                     specificity_보너스어택_2단계_최종보너스어택데미지,
                     specificity_보너스어택_3단계_최종보너스어택데미지, newSmeltery_Final_bonusAttack_Damage,
                     sealSoul_FinalbonusAttack_Damage, rune_FinalbonusAttack_Damage,
                     rune_Improved_FinalbonusAttack_Damage, rune_Awakend_FinalbonusAttack_Damage,
                     mine_Orange_Awakening_Bonus_Stat, corrosion_Find_최종보너스어택데미지, mine_Black_초월_Bonus_Stat,
                     swordProperty_Buff_66_최종보너스어택데미지, swordProperty_Buff_72_최종보너스어택데미지,
                     swordProperty_Buff_74_최종보너스어택데미지, swordProperty_Buff_80_최종보너스어택데미지,
                     _방어구초월_최종보너스어택데미지, arcana_초월강화_최종보너스어택데미지);
}

double CalculateManager::향상된보너스어택데미지_Cal() const {
  return Sum<double>(mine_Black_향상된보너스어택공격력, _방어구초월_향상된보너스어택데미지,
                     arcana_초월확장_향상된보너스어택데미지);
}

double CalculateManager::마법보너스데미지_Cal() const {
  return Sum<double>(
      relics_6_bonusAttack_Damage, relics_9_Magic_bonusAttack_Damage, bonusAttack_Lv4_Damage,
      History_Magic_BonusAttack_Damage_Synergy(), float(ability_Magic_BonusAttack_Damage),
      float(LimitBreak(Ablity_type::마법보너스어택데미지)), specificity_보너스어택_4단계_마법보너스어택데미지,
      specificity_보너스어택_5단계_마법보너스어택데미지, specificity_보너스어택_6단계_마법보너스어택데미지);
}

double CalculateManager::최종마법보너스데미지_Cal() const {
  return Sum<double>(ability_Magic_BonusAttack_Damage_Up, LimitBreak(Ablity_type::최종마법보너스어택데미지));
}

float CalculateManager::Get_Magic_BonusAttack_Percent() const {
  // The weapon's part comes from the entry of the current Weapon_Type, which must be a valid index
  // of the list. The total is not limited to 100 here.
  return Sum<float>(bonusAttack_Lv3_Percent, relics_6_bonusAttack_Percent, Tier().maggic_bonusattack);
}

double CalculateManager::Get_BonusAttack_Damage() const {
  // Each percentage acts on the result of the one before: 400 with 25 and 10 gives 500 and then
  // 550.
  return Raised(보너스어택데미지_Cal(), 최종보너스어택데미지_Cal(), 향상된보너스어택데미지_Cal());
}
