#pragma once
#include "engine/objects/object.h"

namespace 아르카나 {
struct Opponent;
}

// What the equipped arcana card changes in a fight, in percent, for as long as the hero's scene lasts. While a run's
// clock goes, it sends the card in by its period.
class ArcanaStat : public engine::Component {
 public:
  // A run's clock starts (true) and ends: only in between the card acts.
  static inline engine::Signal<bool> 아르카나관리이벤트;

  int 공격력효율증가 = 0, 치명타피해량효율증가 = 0, 적의받는모든피해증가 = 0;  // the hero's and his allies' hits
  float Get_아르카나패시브_가하는피해량() const;                               // outside the main stage
  int 가하는피해량증가 = 0;                                                    // both are part of that
  float 상성관계도_가하는피해량 = 0;

  bool 피해무효버프 = false;  // hits on the hero are void
  int 회피율증가 = 0, 적의공격력감소 = 0;
  float 적의현재공격력감소 = 0;  // what is left of a hit, where it isn't 0
  float 상성관계도_적에게받는피해량증가 = 0;

  bool 아르카나쿨타임대기시간() const { return static_cast<bool>(visitor_); }  // the card or its figure is there

  void Face(const 아르카나::Opponent& opponent);  // whose element is better or worse than the card's

  void Created() override;

 private:
  engine::Routine 아르카나카드등장함수(int Timer);
  engine::Routine::Handle 아르카나카드발동_routine;
  engine::Ref<engine::Object> visitor_;
};
