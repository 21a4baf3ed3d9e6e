#pragma once
#include "prelude.h"

enum class 특수버프 {
  몬스터즉사,
  대형몬스터등장확률,
  웨이브점수추가,
  몬스터처치점수추가,
  황금몬스터등장확률,
  황금몬스터HP감소
};

// What a run of the occupation war counts, and what its special buffs have changed.
struct WarScore {
  enum class Type { 일반, 대형, 황금 };

  Type Get_RandomUnit() const;
  bool RollInstantKill() const;
  void 즉사함수();  // before the kill itself is counted
  void Update_RemoveCount(Type type);
  static constexpr int PointsOf(int step) { return step * 5 / 3 + 10; }  // of a monster
  std::string Set_RandomSkill(특수버프 buff);                            // returns what the player reads

  int step = 1;
  int64_t Score = 0;
  int MonsterCount = 0;
  int Monster_Kill = 0, 대형몬스터등장확률 = 0, 황금몬스터등장확률 = 0;  // percentage points more
  int 웨이브보너스배수 = 0, 몬스터처치시추가점수 = 0, 황금몬스터HP감소 = 0;
};
