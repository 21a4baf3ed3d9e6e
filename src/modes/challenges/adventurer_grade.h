#pragma once
#include "prelude.h"

// The grade that a hero's level gives him, and what the tower of trial and the swordsman's path pay for it.
enum class 모험가_등급 { 초보자, 숙련자, 각성자, 초월자, 연구자, 불멸자, 선구자, 영원자, 선지자 };

모험가_등급 Get_SwordsmanRank(int hero_level);

struct TowerBuff {
  int final_gold;
  int exp;
  int element_exp;
  int gold;
};
const TowerBuff& TestTowerBuff(모험가_등급 grade);

// The exp bonus of the swordsman's path, in percent.
int 검사의길경험치버프(모험가_등급 grade, int floor);

// The floor of a score, whose last four digits are the time that was left.
int Change_To_Floor(int64_t score);
