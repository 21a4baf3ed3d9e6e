#pragma once
#include "player/collections.h"
#include "player/exp_table.h"
#include "player/goods.h"
#include "player/job.h"
#include "player/passives.h"
#include "player/special_swords.h"
#include "player/techniques.h"

// The player: his goods, level, job, techniques, passives and collections.
class PlayerInfo : public PlayerGoods,
                   public PlayerJob,
                   public PlayerTechniques,
                   public PlayerSpecialSwords,
                   public PlayerPassives,
                   public PlayerCollections {
 public:
  PlayerInfo();

  engine::Property<int> swordsmanship_Level{1};
  uint64_t MaxExp = Exp_Table(1);  // what the current level takes
  engine::Property<uint64_t> exp;  // what reaches `MaxExp` becomes levels, once the start is complete

  engine::Signal<> PlayerAnimation_LevelUpEvent;  // once, however many levels were gained

  // Gives the points of all levels back to a player who had spent them before they could be taken back.
  void Get_Passive_Point();

 private:
  void ApplyLevel(int level);
  void ApplyLevelInPlay(int level);
  void ApplyExp(uint64_t& value);
};
