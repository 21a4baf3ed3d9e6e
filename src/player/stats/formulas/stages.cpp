/*
 * Combines the bonuses that depend on where or against whom the player fights: armour reduction,
 * boss attack and damage in the stage, gold dungeon and mine. The plain sums at the bottom and in
 * the middle feed a few combining methods. Those either lend armour reduction between the physical
 * and magic sides or raise one percentage by the next.
 */
#include "player/stats/formulas/terms.h"

float CalculateManager::Get_Armor_Down() const {
  const float armor = Base_Get_Armor_Down();
  // Both sides read each other's Base_ value, which avoids endless recursion. With 20 here, a
  // magic value of 2 adds 5, while 6 would add 15 and is held to half, 10.
  return armor + std::min(Base_Get_MagicArmor_Down() * 2.5f, armor * 0.5f);
}

float CalculateManager::Get_MagicArmor_Down() const {
  const float armor = Base_Get_MagicArmor_Down();
  return armor + std::min(Base_Get_Armor_Down() * 2.5f, armor * 0.5f);
}

int CalculateManager::종합보스공격력_Cal(bool is_Adventurer) const {
  // The adventurer's bonus raises the boss attack instead of adding to it, and mercenaries pass 0.
  const int percent = Raised(보스공격력_Cal(), is_Adventurer ? 모험가보스공격력_Cal() : 0);
  // For 100, an adventurer bonus of 30 and a final bonus of 12.5, this gives 130 + 130 * 1250 /
  // 10000 = 146, with the fraction dropped.
  return Raised<10000>(percent, Parts<int>(specificSword_최종보스공격력증가, 100));
}

// Single modes and the main stage
double CalculateManager::황금동굴피해량_Cal() const {
  return Sum<double>(LimitBreak(Ablity_type::황금동굴피해량), ability_GoldDungeon_Damage);
}

double CalculateManager::광산입구피해량_Cal() const {
  return Sum<double>(LimitBreak(Ablity_type::광산입구피해량), ability_Mine_Damage);
}

double CalculateManager::스테이지피해량() const {
  return Sum<double>(LimitBreak(Ablity_type::스테이지피해량),
                     Add(specificity_소울헌터_7단계_스테이지피해량, specificity_소울헌터_8단계_스테이지피해량,
                         specificity_소울헌터_9단계_스테이지피해량, ability_Stage_Damage),
                     SwordProperty_Buff_스테이지피해량증가(), pet_MoRi_Skill_StageDamage, rune_Improved_StageDamage,
                     rune_Awakend_StageDamage, mine_Gray_초월_Bonus_Stat, Corrosion_룬가공소_스테이지피해량_2,
                     Corrosion_룬가공소_스테이지피해량_4);
}

double CalculateManager::최종스테이지피해량() const {
  return Sum<double>(Get_열정의보석_최종스테이지피해량(), specificSword_최종스테이지피해량증가,
                     Corrosion_룬가공소_최종스테이지피해량_2, Corrosion_룬가공소_최종스테이지피해량_4);
}

double CalculateManager::향상된스테이지피해량() const {
  return Sum<double>(specificSword_향상된스테이지피해량증가, mine_Gray_향상된스테이지피해량,
                     Corrosion_룬가공소_향상된스테이지피해량_2, Corrosion_룬가공소_향상된스테이지피해량_4);
}

double CalculateManager::각성된스테이지피해량() const {
  return Sum<double>(Corrosion_룬가공소_각성된스테이지피해량_2, Corrosion_룬가공소_각성된스테이지피해량_4);
}

float CalculateManager::Get_열정의보석_최종스테이지피해량() const { return Raised(offering_StageDamage, Statue(6)); }

double CalculateManager::종합스테이지피해량() const {
  // Values of 200, 50, 10 and 20 run through 300 and 330 to 396. While the first sum is 0, the
  // other three have no effect.
  return Raised(스테이지피해량(), 최종스테이지피해량(), 향상된스테이지피해량(), 각성된스테이지피해량());
}

int CalculateManager::보스공격력_Cal() const {
  return Sum<int>(specificSword_보스공격력증가, Teacher().BossDamage, _크리스탈세공_보스공격력);
}

int CalculateManager::모험가보스공격력_Cal() const {
  return Sum<int>(_비급각성_점수확장시_모험가보스공격력, Teacher().모험가보스데미지);
}

float CalculateManager::Base_Get_Armor_Down() const {
  return Sum<float>(relics_10_Armor_Down, soulHunter_Armor_Down, float(ability_Monster_ArmorDown),
                    jobSKill_Physical_1_2_ArmorDown, smeltery_ArmorDown, specificity_소울헌터_1단계_방어력감소);
}

float CalculateManager::Base_Get_MagicArmor_Down() const {
  return Sum<float>(smeltery_MagicArmorDown, jobSKill_Magic_1_2_MagicArmorDown,
                    specificity_소울헌터_2단계_마법방어력감소);
}
