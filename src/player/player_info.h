#pragma once
#include "player/collections.h"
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
  engine::Property<int> swordsmanship_Level{1};
  uint64_t MaxExp = 200;  // what the current level takes
  engine::Property<uint64_t> exp;

  engine::Signal<> PlayerAnimation_LevelUpEvent;
};
