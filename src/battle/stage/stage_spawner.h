#pragma once
#include "battle/stage/stage_monster.h"

// The main stage's spawner: common monsters of the selected stage, now and then one with a bonus, and on the player's
// wish the boss of the highest stage against the clock.
class CreateMonster_Normal : public CreateMonster {
 public:
  void CreateUnit() override;
  bool DisplayCheck() override { return !announcement_; }

 private:
  void AnnounceBoss();
  void CreateBoss();
  Normal_Monster& Get_Normal_MonsterObj();

  int Bonus_Count = 0;  // common monsters since the last bonus one
  engine::Ref<engine::Object> announcement_;
  std::vector<Normal_Monster*> monsters_;  // common ones, taken again when they are hidden
};
