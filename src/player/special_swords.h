#pragma once
#include "engine/base/property.h"

enum class Special_SwordLevel { 없음, 일장, 이장, 삼장, 사장, 오장, 육장 };

// The levels of the six secret manuals. The first three drive attacks of their own in battle, the others fill slots of
// the stat calculator.
struct PlayerSpecialSwords {
  PlayerSpecialSwords();

  engine::Property<Special_SwordLevel> Strong_Sword;
  engine::Property<Special_SwordLevel> Fast_Sword;
  engine::Property<Special_SwordLevel> Defense_Sword;
  engine::Property<Special_SwordLevel> Basic_Sword_Damage;
  engine::Property<Special_SwordLevel> Basic_Sword_Speed;
  engine::Property<Special_SwordLevel> Fast_Sword_Damage;

  // What the first three do at a level.
  struct 일반비급 {
    int Count;    // hits of the strong sword
    int Percent;  // and the damage of each
    float Speed;  // of the fast sword
    int Hill;     // what the defence sword heals, in percent
  };
  static const 일반비급& 일반비급가져오기(Special_SwordLevel level);

  static int 일반비급본데미지가져오기(Special_SwordLevel level) { return std::to_underlying(level) * 20; }
  static float 일반비급속공격속도가져오기(Special_SwordLevel level) { return std::to_underlying(level) * 0.04f; }
  static int 일반비급활데미지가져오기(Special_SwordLevel level) { return std::to_underlying(level) * 40; }

  // All six have reached the last level.
  bool Awakening_Condtion() const;
};
