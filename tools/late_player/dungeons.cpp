#include "battle/stage/stage.h"
#include "growth/arcana/artifact.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/dungeons/training/training_center.h"
#include "modes/hub/mode_visits.h"
#include "server/game_clock.h"
#include "stand/late_player.h"

namespace {

const LateLines kDungeons(LateTurn::Features, [](GameManager& game) {
  game.Of<Stage>().GD_Maxdamage = engine::Power(10, 42);
  game.Of<Stage>().SaveSpinel = 320;
  game.Of<Stage>().GD_Ticket = 1'200;

  TrainingCenter& ground = game.Of<TrainingCenter>();
  ground.SaveCoverstone = 3'400;
  ground.TC_Ticket = 240;
  ground.TC_MaxKill = 12;
  ground.TC_MaxKill_Time = Now().AddDays(3);

  game.Of<ChallengeStage>().Unknown_MaxClearFloor = 7;
  game.Of<Artifact>().Spririt_Forest_Floor = 52;
  game.Of<Artifact>().Stamina = 120;

  ModeVisits& seen = game.Of<ModeVisits>();
  seen.GoldDungeon_UI = seen.TrainingCenter_UI = seen.UnknownMen_UI = seen.SpriritForest_UI = 1;
});

}  // namespace
