#pragma once
#include "engine/property.h"

enum class Monster_Gold_Type { 골드, 백금화 };

// What a stage's bonus monster pays besides.
enum class Stage_Special {
  없음,
  스피넬,
  영혼석,
  유물잔해,
  용병의징표,
  찢어진비급서,
  미지의크리스탈,
  에테르,
  커버스톤,
  정령의기운,
};

// The monsters of one stage, or its boss.
struct Stage_MonsterInfo {
  BigInteger Health;
  int Armor = 0;
  Monster_Gold_Type Gold_Type{};
  BigInteger Gold;
  uint64_t Exp = 0;
  int CoverStone = 0;
  int Spinel = 0;
  Stage_Special Bonus_Type{};
};

// The main stage: its progress, its monsters and the gold cave's counters.
class Stage {
 public:
  std::vector<Stage_MonsterInfo> monsters;      // by stage - 1
  std::vector<Stage_MonsterInfo> Bossmonsters;  // by stage - 1
  int MaxStage = 0;
};
