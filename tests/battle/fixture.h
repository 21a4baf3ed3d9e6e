#pragma once
#include "battle/hero/player_animation.h"
#include "battle/monsters/create_monster.h"
#include "battle/stage/stage.h"
#include "game_test.h"
#include "player/player_info.h"
#include "player/stats/calculate_manager.h"
#include "server/charts/chart.h"

// A new player on the main stage, or where a test takes him.
class BattleTest : public GameTest {
 protected:
  BattleTest() {
    LoadNewPlayer();
    BeginPlay();
  }
  void Enter(const std::string& scene) {
    world.LoadScene(scene);
    Frames(1);
  }
  CreateMonster& Spawner() { return *world.Find<CreateMonster>(); }
  PlayerAnimation& Hero() { return *world.Find<PlayerAnimation>(); }

  CalculateManager& stats = game.Of<CalculateManager>();
  PlayerInfo& player = game.Of<PlayerInfo>();
  Stage& stage = game.Of<Stage>();
};
