#pragma once
#include "engine/base/property.h"

// The potential levels and the awakening step.
class Potential {
 public:
  enum class 잠재능력종류 {
    능력치공격력,
    최종공격력,
    무기공격력,
    최종치명타피해량,
    최종무기치명타피해량,
    능력치HP,
    경험치골드획득량
  };

  // One awakening step.
  struct 잠재능력각성정보 {
    int TotalDamage = 0;
    int PureHP = 0;
    int AwakeningCost = 0;       // tower medals
    int AwakeningCondition = 0;  // the sum of the levels that is needed
    int MaxStats = 0;            // the most that one level can reach
  };

  Potential();

  engine::Property<int> 잠재능력각성단계;
  std::array<engine::Property<int>, 7> 잠재능력_강화단계들;  // by 잠재능력종류
  std::vector<잠재능력각성정보> 잠재능력각성정보들;          // by step

  static constexpr std::array<int, 7> 잠재능력강화효율{1500, 160, 60, 195, 180, 100, 5};  // what one level gives

  bool 잠재능력최대각성() const;
  // The row of the step that was reached; the last one beyond the table.
  const 잠재능력각성정보& 잠재능력현재각성정보() const { return RowOf(잠재능력각성단계); }
  // What a step gives in all: its row's amount once for each step so far.
  int GainOf(int step, int 잠재능력각성정보::* amount) const;
  // What the next awakening takes; out of reach at the last step.
  int 잠재능력강화종합_각성조건() const;
  int 보유시험의탑메달_각성조건() const;
  int 잠재능력강화총합() const;

  // What the next level of a stat costs.
  static int 강화당_시험의탑메달(int level) { return 50 + 2 * level; }
  static int 강화당_잔해가공품(int level) { return 2 + std::clamp(level / 15, 0, 8); }

 private:
  const 잠재능력각성정보& RowOf(int step) const;
};
