#pragma once
#include "engine/property.h"

enum class Special_SwordLevel { 없음, 일장, 이장, 삼장, 사장, 오장, 육장 };

// The levels of the six secret manuals.
struct PlayerSpecialSwords {
  engine::Property<Special_SwordLevel> Strong_Sword;
  engine::Property<Special_SwordLevel> Fast_Sword;
  engine::Property<Special_SwordLevel> Defense_Sword;
  engine::Property<Special_SwordLevel> Basic_Sword_Damage;
  engine::Property<Special_SwordLevel> Basic_Sword_Speed;
  engine::Property<Special_SwordLevel> Fast_Sword_Damage;
};
