#pragma once
#include "engine/property.h"

// One tier of the weapon.
struct WeaponInfo {
  std::string weapon_name_ko, weapon_name_en;
  int gold_type = 0;  // what `pay_gold` is paid in: 0 gold, 1 platinum, 2 cover stones
  BigInteger pay_gold;
  int pay_spinel = 0;
  int pay_coverstone = 0;
  BigInteger attack, attack_increment;
  float critical = 0;
  int criticaldmg = 0, criticaldmg_increment = 0;
  int hp = 0, hp_increment = 0;
  float maggic_bonusattack = 0;
  float powderrate = 0;
  int gold = 0;
  int exp = 0;
};

// The hero's weapon: tier, reinforcement and the four awakening tracks.
class Weapon {
 public:
  std::vector<WeaponInfo> weaponinfo_list;  // by tier
};
