/*
 * Works out what one hit deals, as a BigInteger, from the bonuses a CalculateManager holds.
 * Get_Damage adds the flat attacks, raises them by the stat percentage, multiplies by the weapon
 * and raises by the final attack; Get_Damage_Cal then multiplies that by a random roll between
 * Get_Minimum and Get_Maximum. Below them, small methods total one stage of one kind of attack,
 * and the combining methods feed those stages into each other. Nothing is cached and no field is
 * assigned here, so a call reads the current fields and needs no earlier call.
 */
#include "battle/run/hero_rules.h"
#include "engine/base/random.h"
#include "player/stats/formulas/terms.h"

// Draws a new roll on every call, so asking twice for the same hit can give two different amounts;
// keep the result if it is needed again. Apply is only handed on to Get_Damage.
BigInteger CalculateManager::Get_Damage_Cal(bool Is_Soldier, bool Apply) const {
  double low = Get_Minimum(), high = Get_Maximum();
  // Each end of the range gets its own soldier raise, so these can push the minimum past a maximum
  // that was higher before. They have to come before the clamp below.
  if (Is_Soldier) {
    low = Raised(low, HoldingEffect(SoldierType::리디));
    high = Raised(high, Add(pet_Final_SoldierMax_Damage, HoldingEffect(SoldierType::아샤)));
  }
  // The minimum can outgrow the maximum, and then the maximum wins: 500 and 400 become 400 and
  // 400, a fixed roll. Without this the next line would draw between 400 and 500 and pass the
  // maximum.
  low = std::min(low, high);
  // The range is in percent, hence the division: 150 to 450 with a draw of 0.5 gives 300, a roll
  // of 3.0. A range under 100 gives a roll such as 0.8, which truncation would turn into zero
  // damage, so the return lifts it to 1.0 first.
  const double roll = (low + (high - low) * engine::Chance("hits").Range(0.0, 1.0)) / 100;
  // Only whole multiples count: 299 % is twice the damage.
  return Get_Damage(Is_Soldier, Apply) * engine::TruncateBig(std::max(roll, 1.0));
}

// Gives the amount before the roll. The order matters because the value is a whole number
// throughout and each step works on the result of the one before; a flat bonus has to join the
// first sum to gain from all the later steps.
BigInteger CalculateManager::Get_Damage(bool Is_Soldier, bool Is_Apply) const {
  BigInteger damage = Add(stat_Damage, 종합영혼공격력_Cal(), 종합전직공격력_Cal(), smeltery_Damage, sword_Damage,
                          status_Damage, relics_1_Damage, mine_Green_stat_Damage);
  // Added before the percentage steps, so it is raised with the rest. All three conditions are
  // needed: a soldier never gets it, and with Is_Apply false, Is_Soldier makes no difference to
  // the amount.
  if (Is_Apply && !Is_Soldier && HeroRules::Here().teaching) damage += 모험가순수공격력_Cal();
  RaiseByParts(damage, 종합능력치공격력_Cal());
  damage *= Get_Weapon_Damage(무기공격력_Cal());
  RaiseByParts(damage, 종합최종공격력_Cal(), 10);
  return damage;
}

// The two flat sums are joined first, so the pure soul attack is raised just like the rest. The
// 현재영혼공격력_Cal raise goes to the attack itself and therefore counts even when the percentage sum is
// zero.
BigInteger CalculateManager::종합영혼공격력_Cal() const {
  BigInteger damage = 영혼공격력_Cal() + 순수영혼공격력_Cal();
  RaiseByParts<int>(damage, 현재영혼공격력_Cal());
  // The later stages raise the percentage, not the attack.
  RaiseByParts(damage, Raised(영혼공격력퍼센트_Cal(), 최종영혼공격력_Cal(), 향상된영혼공격력_Cal(),
                              각성된영혼공격력_Cal(), 초월된영혼공격력_Cal()));
  return damage;
}

// Unlike the soul attack, the stages here all raise the attack in place. A stage therefore has an
// effect even if the ones before it are zero, and the whole-number result of one raise is the
// input of the next.
BigInteger CalculateManager::종합전직공격력_Cal() const {
  BigInteger damage = 전직공격력_Cal();
  RaiseByParts(damage, 전직공격력퍼센트_Cal());
  RaiseByParts(damage, 최종전직공격력_Cal());
  RaiseByParts<int>(damage, 향상된전직공격력_Cal());
  return damage;
}

// Shared by Get_Weapon_Damage, which passes a hundredth of the attack to get a factor, and
// 종합무기공격력_Cal, which passes the full attack. The parameter is taken by value, so raising it leaves
// the caller's number alone.
BigInteger CalculateManager::WeaponMultiplier(BigInteger attack) const {
  attack += specificity_스테이터스_1단계_순수무기공격력합 / 100;
  RaiseByParts<int>(attack, 현재무기공격력_Cal());
  RaiseByParts(attack,
               Raised(무기공격력퍼센트_Cal(), 향상된무기공격력_Cal(), 각성된무기공격력_Cal(), 초월된무기공격력_Cal()),
               1000);
  return attack;
}

// The whole-number division comes before the raises: 250 goes in as 2, 299 does too, and an attack
// below 100 leaves only the pure share that WeaponMultiplier adds. Dividing after the raises would
// keep more of the attack and give a different factor.
BigInteger CalculateManager::Get_Weapon_Damage(const BigInteger& weaponDamage) const {
  return WeaponMultiplier(weaponDamage / 100);
}

BigInteger CalculateManager::종합무기공격력_Cal() const { return WeaponMultiplier(무기공격력_Cal()); }

// technique decides both this count and the percentage in Get_Sword_Damage_Percent, so the two
// switch over together. With it set, sword_Damage_Count is not read at all.
int CalculateManager::Get_Sword_Damage_Count() const {
  return HeroRules::Here().technique ? HeroRules::kHits : sword_Damage_Count;
}

BigInteger CalculateManager::Get_Sword_Damage_Percent() const {
  // Kept in a local so that the value tested is the value called. It is called only when it is
  // set; otherwise the field is returned.
  const auto percent = HeroRules::Here().technique;
  return percent ? BigInteger(percent()) : sword_Damage_Percent;
}

BigInteger CalculateManager::Get_Fast_Sword_Damage_Percent() const {
  // Turns the sum into whole hundredths, so 12.5 becomes 1250. Whoever uses the result has to
  // divide that 100 out again.
  return Parts<int>(laurasia_fastsword_Damage + specialSword_Fastsword_Damage, 100);
}

// Soul, job, stat, final and weapon attack, and the damage range
BigInteger CalculateManager::영혼공격력_Cal() const {
  return Sum<BigInteger>(stat_SoulDamage, Corrosion_룬가공소_영혼공격력_1, Corrosion_룬가공소_영혼공격력_3);
}

BigInteger CalculateManager::순수영혼공격력_Cal() const {
  return Sum<BigInteger>(awakened_sealSoul_Pure_SoulDamage, specificitySynergy_4단계_최소최대데미지);
}

// Terms in one sum add up, while separate stages raise each other: two bonuses of 50 here make
// 100. Moving a term to another stage can change the damage even if its value stays the same.
double CalculateManager::현재영혼공격력_Cal() const {
  return Sum<double>(awakened_sealSoul_SoulDamage_Up, weapon_영혼각성_현재영혼공격력, rune_Current_SoulDamage,
                     mine_Blue_Awakening_Bonus_Stat, swordProperty_Buff_46_현재영혼공격력증가,
                     rune_Awakend_Current_SoulDamage, mine_AwakenedPurple_Final_CurrentSoulAttack,
                     _방어구초월_현재영혼공격력);
}

// This is the base of the soul percentage. The 최종, 향상된, 각성된 and 초월된 stages raise this sum, so
// while it is zero those four have no effect in 종합영혼공격력_Cal.
double CalculateManager::영혼공격력퍼센트_Cal() const {
  return Sum<double>(offering_SoulDamage_Up, newSmeltery_SoulDamage_Up, sealSoul_SoulDamage_Up,
                     mine_Puple_Star_SoulDamage_Up, swordProperty_Buff_39_영혼공격력증가, rune_Stat_SoulDamage,
                     rune_Improved_Stat_SoulDamage, rune_Awakend_Stat_SoulDamage);
}

double CalculateManager::최종영혼공격력_Cal() const {
  return Sum<double>(
      playerStat_Final_SoulDamage_Up, mine_Puple_Star_Bonus_Stat, improved_sealSoul_Final_SoulDamage_Up,
      awakened_sealSoul_Final_SoulDamage_Up, weapon_영혼각성_최종영혼공격력, swordProperty_Buff_53_최종영혼공격력증가,
      swordProperty_Buff_60_최종영혼공격력, swordProperty_Buff_65_최종영혼공격력, swordProperty_Buff_71_최종영혼공격력,
      swordProperty_Buff_73_최종영혼공격력, swordProperty_Buff_79_최종영혼공격력, mine_Purple_Awakening_Bonus_Stat,
      corrosion_Find_최종영혼공격력, corrosion_SealSoul_최종영혼공격력);
}

double CalculateManager::향상된영혼공격력_Cal() const {
  return Sum<double>(improved_sealSoul_improved_Final_SoulDamage_Up, awakened_sealSoul_improved_Final_SoulDamage_Up,
                     weapon_영혼각성_향상된영혼공격력, mine_AwakenedBlue_SoulDmg_Up, rune_Improved_SoulDamage_Up,
                     specificitySynergy_7단계_향상된영혼공격력, specificitySynergy_8단계_향상된영혼공격력,
                     specificitySynergy_9단계_향상된영혼공격력, corrosion_SealSoul_향상된영혼공격력,
                     mine_Yellow_초월_Bonus_Stat, weapon_불멸각성_향상된영혼공격력증가,
                     Corrosion_룬가공소_향상된영혼공격력_1, Corrosion_룬가공소_향상된영혼공격력_3);
}

double CalculateManager::각성된영혼공격력_Cal() const {
  return Sum<double>(mine_Yellow_각성된영혼공격력, weapon_불멸각성_각성된영혼공격력증가,
                     Corrosion_룬가공소_각성된영혼공격력_1, Corrosion_룬가공소_각성된영혼공격력_3);
}

double CalculateManager::초월된영혼공격력_Cal() const {
  return Sum<double>(Corrosion_룬가공소_초월된영혼공격력_3, Corrosion_룬가공소_초월된영혼공격력_1);
}

double CalculateManager::전직공격력퍼센트_Cal() const {
  return Sum<double>(offering_JobDamage_Up, newSmeltery_JobDamage_Up, pet_MoRi_job_dmg, rune_Job_dmg,
                     mine_Red_Awakening_Bonus_Stat, mine_AwakenedGray_JobDamage, mine_Red_초월_Bonus_Stat,
                     _신물주입_7_전직공격력퍼센트);
}

double CalculateManager::최종전직공격력_Cal() const {
  return Sum<double>(improved_SeaSoul_Final_JobDamage_Up, pet_MoRi_Skill_Final_job_dmg, rune_Final_Job_dmg,
                     mine_AwakenedRed_Final_JobDmg, rune_Improved_Final_Job_dmg, rune_Awakend_Final_Job_dmg,
                     mine_Gray_Awakening_Bonus_Stat, corrosion_SealSoul_최종전직공격력, _신물단계_7_최종전직공격력,
                     _방어구초월_최종전직공격력);
}

float CalculateManager::향상된전직공격력_Cal() const {
  return Sum<float>(corrosion_SealSoul_향상된전직공격력, mine_Red_향상된전직공격력, _방어구초월_향상된전직공격력);
}

double CalculateManager::능력치공격력_Cal() const {
  return Sum<double>(ability_Stat_Damage, History_Damage_Synergy(), offering_Damage, relics_10_Damage,
                     armor_Ring_Damage, soulHunter_Damage, mine_Green_Bonus_Stat, mine_Red_Stat_Damage,
                     Pet_Ability_Up_Damage_Cal(), stat_StatDamage, smeltery_Damage_Percent, passive_Stat_Damage,
                     middleSmeltery_Damage, sealSoul_Stat_Damage, LimitBreak(Ablity_type::능력치공격력),
                     potential_능력치공격력, _신물주입_1_능력치공격력);
}

double CalculateManager::향샹된능력치공격력_Cal() const {
  return Sum<double>(newsmeltery_Stat_Damage_UP, middlesmeltery_Stat_Damage_UP, ability_Stat_Damage_UP,
                     Job_Retention_Effect_StatDamage_Up_조각상시너지(), mine_Black_Stat_Damage_Up,
                     mine_Black_Bonus_Stat, passive_Stat_Damage_Up, sealSoul_Stat_Damage_Up,
                     LimitBreak(Ablity_type::향상된능력치공격력), specificity_소울헌터_3단계_향상된능력치공격력,
                     specificity_소울헌터_4단계_향상된능력치공격력, mine_Yellow_Star_Bonus_Stat,
                     improve_SealSoul_Stat_Damage_Up, pet_MoRi_Skill_Stat_Damage_Up, rune_Stat_Damage_Up,
                     rune_Improved_Stat_Damage_Up, rune_Awakend_Stat_Damage_Up, corrosion_Find_향상된능력치공격력,
                     corrosion_SealSoul_향상된능력치공격력, _신물단계_1_향상된능력치공격력);
}

double CalculateManager::각성된능력치공격력_Cal() const {
  return Sum<double>(improve_SealSoul_Awakened_Stat_Damage, mine_Yellow_Star_Awakened_StatDmg,
                     rune_Awakened_Stat_Damage, rune_Improved_Awakened_Stat_Damage, rune_Awakend_Awakened_Stat_Damage,
                     mine_AwakenedPink_AwakenedStatdamage, corrosion_Find_각성된능력치공격력,
                     mine_Green_초월_Bonus_Stat, passive_awakened_Stat_Damage, corrosion_SealSoul_각성된능력치공격력,
                     _신물주입_3_각성된능력치공격력);
}

float CalculateManager::초월된능력치공격력_Cal() const {
  return Sum<float>(mine_Green_초월된능력치공격력, corrosion_SealSoul_초월된능력치공격력,
                    _신물단계_3_초월된능력치공격력, _크리스탈세공_초월된능력치공격력);
}

double CalculateManager::최종공격력_Cal() const {
  return Sum<double>(
      ability_Final_Damage, relics_7_Final_Damage, conversion_Lv5_Final_Damage, newFinds_Final_Damage,
      smeltery_Final_Damage, passive_Final_Damage, mine_Yellow_Final_Damage, mine_Yellow_Bonus_Stat,
      middleSmeltery_Final_Damage, newSmeltery_Final_Damage, sealSoul_Final_Damage, LimitBreak(Ablity_type::최종공격력),
      specificity_컨버전_4단계_최종공격력, specificity_컨버전_5단계_최종공격력, specificity_컨버전_6단계_최종공격력,
      SwordProperty_Buff_최종공격력증가(), pet_MoRi_Final_dmg, potential_최종공격력, _신물주입_2_최종공격력);
}

double CalculateManager::향샹된최종공격력_Cal() const {
  return Sum<double>(newsmeltery_Final_Damage_UP, middlesmeltery_Final_Damage_UP, ability_Final_Damage_UP,
                     Job_Retention_Effect_FinalDamage_Up_조각상시너지(), mine_Pink_Final_Damage_Up,
                     mine_Pink_Bonus_Stat, passive_Final_Damage_Up, sealSoul_Final_Damage_Up,
                     LimitBreak(Ablity_type::향상된최종공격력), improve_SealSoul_Final_Damage_Up,
                     HoldingEffect(SoldierType::린제), SwordProperty_Buff_향상된최종공격력증가(),
                     mine_Pink_Star_Bonus_Stat, playerStat_Final_Damage_Up, rune_Final_Damage_Up,
                     rune_Improved_Final_Damage_Up, rune_Awakend_Final_Damage_Up, corrosion_Find_향상된최종공격력,
                     mine_Perple_초월_Bonus_Stat, corrosion_SealSoul_향상된최종공격력, _신물단계_2_향상된최종공격력);
}

double CalculateManager::각성된최종공격력_Cal() const {
  return Sum<double>(
      improve_SealSoul_Awakened_Final_Damage_Up, awakened_sealSoul_Awakened_Final_Damage_Up,
      mine_Pink_Star_Awakened_Final_Dmg, rune_awakened_Final_Damage_Up, swordProperty_Buff_44_각성된최종공격력증가,
      swordProperty_Buff_51_각성된최종공격력증가, swordProperty_Buff_58_각성된최종공격력,
      swordProperty_Buff_63_각성된최종공격력, swordProperty_Buff_69_각성된최종공격력,
      swordProperty_Buff_77_각성된최종공격력, rune_Improved_awakened_Final_Damage_Up,
      rune_Awakend_awakened_Final_Damage_Up, mine_Pink_Awakening_Bonus_Stat, corrosion_Find_각성된최종공격력,
      weapon_초월각성_각성된최종공격력증가, corrosion_SealSoul_각성된최종공격력, _신물주입_4_각성된최종공격력);
}

float CalculateManager::초월된최종공격력_Cal() const {
  return Sum<float>(mine_Purple_초월된최종공격력, corrosion_SealSoul_초월된최종공격력, _신물단계_4_초월된최종공격력,
                    _크리스탈세공_초월된최종공격력);
}

// WeaponMultiplier applies this straight to the attack, ahead of the percentage stages, so it
// counts even when 무기공격력퍼센트_Cal is zero.
double CalculateManager::현재무기공격력_Cal() const {
  return Sum<double>(weapon_무기각성_현재무기공격력증가, specificity_현재무기공격력1, specificity_현재무기공격력2,
                     specificity_현재무기공격력3, awakened_sealSoul_Current_WeaponDamage, rune_Current_WeaponDamage,
                     mine_AwakenedIndigo_Final_CurrentWeaponAttack, mine_AwakenedBlack_CurrentWeapon,
                     corrosion_Find_현재무기공격력, _방어구초월_현재무기공격력, _스승의지혜_현재무기공격력);
}

double CalculateManager::무기공격력퍼센트_Cal() const {
  return Sum<double>(pandea_Final_WeaponDamage, newFinds_Final_WeaponDamage, smeltery_Final_WeaponDamage,
                     midleSmeltery_Final_WeaponDamage, mine_Orange_Weapon_Damage, mine_Oragne_Bonus_Stat,
                     specificity_스테이터스_2단계_무기공격력퍼센트합, specificity_스테이터스_3단계_무기공격력퍼센트합,
                     specificity_스테이터스_4단계_무기공격력곱, specificity_스테이터스_5단계_무기공격력곱,
                     specificity_스테이터스_6단계_무기공격력곱, mine_Red_Star_Bonus_Stat, mine_Orange_Star_Bonus_Stat,
                     weapon_무기각성_무기공격력증가, awakened_sealSoul_WeaponDamage, potential_무기공격력,
                     _방어구초월_무기공격력퍼센트, Equipment().무기공격력퍼센트);
}

double CalculateManager::향상된무기공격력_Cal() const {
  return Sum<double>(
      newSmeltery_Final_WeaponDamage_UP, midleSmeltery_Final_WeaponDamage_UP, ability_Weapon_Damage_UP,
      Job_Retention_Effect_WeaponDamage_Up_조각상시너지(), seaSoul_Final_WeaponDamage_UP,
      LimitBreak(Ablity_type::향상된무기공격력), mine_Red_Star_Weapon_Dmg_UP, weapon_무기각성_향상된무기공격력증가,
      mine_Indigo_Star_Bonus_Stat, improved_SeaSoul_Final_WeaponDamage_UP, mine_Black_Star_Bonus_Stat,
      specificity_향상된무기공격력1, specificity_향상된무기공격력2, specificity_향상된무기공격력3,
      awakened_sealSoul_Final_WeaponDamage_UP, pet_MoRi_Skill_Final_WeaponDamage_UP, rune_Final_WeaponDamage_UP,
      mine_Indigo_Awakening_Bonus_Stat, corrosion_Find_향상된무기공격력, _방어구초월_향상된무기공격력);
}

double CalculateManager::각성된무기공격력_Cal() const {
  return Sum<double>(mine_Black_Star_Awakened_Weapon_Dmg, rune_Improved_Awakened_Waepon_Damage,
                     SwordProperty_Buff_각성된무기공격력증가(), rune_Awakend_Awakened_Waepon_Damage,
                     mine_Black_Awakening_Bonus_Stat, weapon_초월각성_각성된무기공격력증가,
                     corrosion_Find_각성된무기공격력, _Passive_4_각성된무기공격력, mine_Orange_초월_Bonus_Stat);
}

// Counts toward both ends of the range, so 20 here lifts 최소데미지_Cal and 최대데미지_Cal by 20 each and
// leaves the gap between them as it was. Put a bonus here only if it is meant for both.
double CalculateManager::CommonDamageRange() const {
  return Sum<double>(ability_Common_Damage, common_Status_Damage, mine_Gray_Common_Damage, laurasia_common_Damage,
                     mine_Gray_Bonus_Stat, newSmeltery_Common_Damage, sealSoul_Common_Damage,
                     LimitBreak(Ablity_type::최소최대데미지), SwordProperty_Buff_최소최대데미지증가(),
                     improved_SealSoul_Common_Damage, weapon_무기각성_최소최대데미지증가,
                     SpecificitySynergy_최소최대데미지(), specificity_최소최대데미지1, specificity_최소최대데미지2,
                     specificity_최소최대데미지3, passive_MinMax_Dmg, weapon_초월각성_최소최대데미지,
                     mine_Pink_초월_Bonus_Stat, _방어구초월_최소최대데미지);
}

// Has sources the maximum lacks, such as status_Lv3_minimum_Damage and armor_Ring_minimum_Damage,
// so it can exceed 최대데미지_Cal. Nothing is limited here; Get_Damage_Cal settles it before the roll.
double CalculateManager::최소데미지_Cal() const {
  return Sum<double>(CommonDamageRange(), base_minimum_Damage, relics_4_minimum_Damage, status_Lv3_minimum_Damage,
                     conversion_Lv3_minimum_Damage, conversion_Lv4_minimum_Damage, offering_minimum_Damage,
                     armor_Ring_minimum_Damage);
}

double CalculateManager::최대데미지_Cal() const {
  return Sum<double>(CommonDamageRange(), base_maximum_Damage, relics_4_Maximum_Damage, offering_Maximum_Damage,
                     conversion_Lv3_Maximum_Damage);
}

double CalculateManager::최종최소데미지_Cal() const {
  return Sum<double>(improved_SealSoul_Final_Common_Damage, weapon_무기각성_최종최소최대데미지증가,
                     weapon_영혼각성_최종최소최대데미지증가, swordProperty_Buff_42_최종최소쇠대데미지증가,
                     _방어구초월_최종최소최대데미지, _Passive_4_최종최소최대데미지,
                     weapon_불멸각성_최종최소최대데미지증가);
}

// Both ends share this stage, so a term added to 최종최소데미지_Cal raises the maximum as well.
// 향상된최대데미지_Cal works the same way, which leaves the base sums as the only difference between the
// ends until the soldier raises.
double CalculateManager::최종최대데미지_Cal() const { return 최종최소데미지_Cal(); }

double CalculateManager::향상된최소데미지_Cal() const {
  return Sum<double>(mine_Pink_향상된최소최대데미지, weapon_불멸각성_향상된최소최대데미지증가);
}

double CalculateManager::향상된최대데미지_Cal() const { return 향상된최소데미지_Cal(); }

double CalculateManager::모험가최종데미지_Cal() const {
  return Sum<double>(ability_Adventurer_Final_Damage, LimitBreak(Ablity_type::모험가최종데미지),
                     specificity_컨버전_7단계_모험가최종데미지, specificity_컨버전_8단계_모험가최종데미지,
                     specificity_컨버전_9단계_모험가최종데미지, SwordProperty_Buff_모험가최종데미지증가(),
                     rune_모험가최종데미지, Equipment().모험가최종데미지);
}

double CalculateManager::향상된모험가최종데미지_Cal() const { return 0; }
BigInteger CalculateManager::전직공격력_Cal() const { return Sum<BigInteger>(stat_Base_Damage, stat_Job_Damage); }
BigInteger CalculateManager::모험가순수공격력_Cal() const { return Teacher().PureDamage; }
BigInteger CalculateManager::무기공격력_Cal() const { return OfWeapon(&Weapon::Get_weaponInfo_Damage); }
BigInteger CalculateManager::순수무기공격력_Cal() const { return specificity_스테이터스_1단계_순수무기공격력합; }
double CalculateManager::초월된무기공격력_Cal() const { return mine_Orange_초월된무기공격력; }

// Returns a percentage, not an attack: Get_Damage uses it to raise the flat sum. The base is
// 능력치공격력_Cal, so while that is zero the other three stages add nothing.
double CalculateManager::종합능력치공격력_Cal() const {
  return Raised(능력치공격력_Cal(), 향샹된능력치공격력_Cal(), 각성된능력치공격력_Cal(), 초월된능력치공격력_Cal());
}

double CalculateManager::종합최종공격력_Cal() const {
  return Raised(최종공격력_Cal(), 향샹된최종공격력_Cal(), 각성된최종공격력_Cal(), 초월된최종공격력_Cal());
}

double CalculateManager::Get_Minimum() const {
  return Raised(최소데미지_Cal(), 최종최소데미지_Cal(), 향상된최소데미지_Cal());
}

double CalculateManager::Get_Maximum() const {
  return Raised(최대데미지_Cal(), 최종최대데미지_Cal(), 향상된최대데미지_Cal());
}

// The 1 is the normal speed, so 0.2 and 0.1 from the two bonuses give 1.3, and no bonus gives 1.
float CalculateManager::Get_Sword_Speed() const {
  return Sum<float>(specialSword_Speed, 1, SwordProperty_Buff_모험가공격속도증가());
}
