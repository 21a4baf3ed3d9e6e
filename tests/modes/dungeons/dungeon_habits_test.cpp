#include "battle/stage/stage.h"
#include "game_test.h"
#include "modes/dungeons/forest/spirit_forest.h"
#include "modes/dungeons/gold_cave/gold_cave.h"
#include "modes/dungeons/sanctuary/forgotten_sanctuary.h"
#include "modes/dungeons/training/training_center.h"
#include "modes/dungeons/training/training_ground.h"
#include "modes/dungeons/unknown_men/unknown_men.h"
#include "stand/scripted_game.h"

TEST(DungeonHabitsTest, TheScriptedPlayerUsesTheDaysEntries) {
  const int errors = engine::ErrorCount();
  ScriptedGame player({}, ScriptedGame::Pace::NeverStops, PlayerKind::Late);
  player.PlayUntil(1);
  EXPECT_FALSE(kGoldCaveEntries.IsDue());
  EXPECT_EQ(player.game.Of<Stage>().GD_Enter_Count, 0);
  EXPECT_FALSE(kTrainingEntries.IsDue());
  EXPECT_EQ(player.game.Of<TrainingCenter>().TC_Enter_Count, 0);
  EXPECT_EQ(UnknownWinsLeft(), 0);
  EXPECT_EQ(player.game.Of<Artifact>().Daily_Stamina_Recharge, 1);
  EXPECT_LT(player.game.Of<Artifact>().Stamina, kSweepStamina);
  EXPECT_GT(player.game.Of<ForgottenSanctuary>().DamageUnit, 0);
  EXPECT_EQ(engine::ErrorCount(), errors);
}
