#include "battle/stage/stage.h"
#include "growth/arcana/artifact.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/dungeons/training/training_center.h"
#include "modes/hub/mode_visits.h"
#include "server/data_manager.h"
#include "stand/late_player.h"

namespace {

const LateLines kDungeons(LateTurn::Features, [](GameManager& game) {
  game.stage->GD_Maxdamage = engine::Power(10, 42);
  game.stage->SaveSpinel = 320;
  game.stage->GD_Ticket = 1'200;

  TrainingCenter& ground = *game.trainingCenter;
  ground.SaveCoverstone = 3'400;
  ground.TC_Ticket = 240;
  ground.TC_MaxKill = 12;
  ground.TC_MaxKill_Time = DataManager::Now().AddDays(3);

  game.challengeStage->Unknown_MaxClearFloor = 7;
  game.artifact->Spririt_Forest_Floor = 52;
  game.artifact->Stamina = 120;

  ModeVisits& seen = game.Of<ModeVisits>();
  seen.GoldDungeon_UI = seen.TrainingCenter_UI = seen.UnknownMen_UI = seen.SpriritForest_UI = 1;
});

}  // namespace
