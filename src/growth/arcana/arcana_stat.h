#pragma once
#include "engine/objects/object.h"

// What the arcana card that lies on the table changes in a fight, in percent. Without a card, nothing.
class ArcanaStat : public engine::Component {
 public:
  // A run's clock starts (true) and ends: only in between the card acts.
  static inline engine::Signal<bool> 아르카나관리이벤트;

  int 공격력효율증가 = 0, 치명타피해량효율증가 = 0, 적의받는모든피해증가 = 0;  // the hero's and his allies' hits
  virtual float Get_아르카나패시브_가하는피해량() const { return 0; }          // outside the main stage

  bool 피해무효버프 = false;  // hits on the hero are void
  int 회피율증가 = 0, 적의공격력감소 = 0;
  float 적의현재공격력감소 = 0;  // what is left of a hit, where it isn't 0
  float 상성관계도_적에게받는피해량증가 = 0;
};
