#include "battle/stage/stage.h"
#include "server/charts/chart.h"
#include "server/table_fixture.h"

namespace {

using StageTables = TableTest;

TEST_F(StageTables, TheStageBeingFoughtIsOneThatWasReached) {
  const Table& table = Table::Of("Stage");
  for (const auto& [selected, expected] : {std::pair{Json(30), 30}, {Json(41), 40}, {Json(0), 1}}) {
    table.Read({{"current_Stage", 40}, {"select_Stage", selected}});
    EXPECT_EQ(game.Of<Stage>().Select_Stage, expected);
  }
  table.Read({{"current_Stage", 40}});
  EXPECT_EQ(game.Of<Stage>().Select_Stage, 40);
  game.Of<Stage>().current_Stage = 0;
  EXPECT_EQ(game.Of<Stage>().current_Stage, 40);
}

TEST_F(StageTables, TheStageIsOneOfTheChart) {
  LoadChartsDirectly();
  EXPECT_NO_THROW(Read("Stage", {{"current_Stage", game.Of<Stage>().MaxStage}}));
  for (const int stage : {0, game.Of<Stage>().MaxStage + 1}) {
    EXPECT_THROW(Read("Stage", {{"current_Stage", stage}}), BadValue) << stage;
  }
}

}  // namespace
