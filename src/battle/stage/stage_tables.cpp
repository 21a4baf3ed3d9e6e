#include "battle/stage/stage.h"
#include "server/game_clock.h"
#include "server/tables/daily.h"
#include "server/tables/table.h"

namespace {

const TableRules kStageRules{"Stage", {.order = 200, .after = {"ChallengeStage"}, .percent = 10}};
const TableOf<Stage> kStage("Stage", [](TableOf<Stage>& table) {
  table.Column("current_Stage", &Stage::current_Stage, 1)
      .Within(1, [] { return Game().Of<Stage>().MaxStage; })
      .Column("select_Stage", &Stage::Select_Stage, [] { return Game().Of<Stage>().current_Stage.Get(); })
      .Column<DayEnd>("Init_DateTime", &Stage::Init_DateTime, Now)
      .AfterRead([](Stage& stage, const Json&) {
        stage.Select_Stage = std::clamp(stage.Select_Stage.Get(), 1, stage.current_Stage.Get());
      });
});

}  // namespace
