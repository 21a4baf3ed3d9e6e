#include "battle/stage/stage.h"
#include "engine/base/numbers.h"
#include "modes/dungeons/gold_cave/gold_cave.h"
#include "server/data_manager.h"
#include "server/tables/table.h"

namespace {

const TableRules kStageRules{"Stage", {.order = 200, .after = {"ChallengeStage"}, .percent = 10}};
const TableOf<Stage> kStage("Stage", [](auto& table) {
  table.Column("current_Stage", &Stage::current_Stage, 1)
      .Within(1, [] { return Game().Of<Stage>().MaxStage; })
      .Column("select_Stage", &Stage::Select_Stage, [] { return Game().Of<Stage>().current_Stage.Get(); })
      .Custom(
          "GD_Enter_Count", [](Stage& stage) { return stage.GD_Enter_Count + OpenGoldCaveEntry().free; },
          [](Stage& stage, const Json& left) {
            stage.GD_Enter_Count = std::max(ReadWhole<int>(left) - OpenGoldCaveEntry().free, 0);
          },
          [](Stage& stage) { stage.GD_Enter_Count = 0; })
      .AtLeast(0)
      .Column("Init_DateTime", &Stage::Init_DateTime, &DataManager::Now)
      .Column("SaveSpinel", &Stage::SaveSpinel)
      .AtLeast(0)
      .Custom(
          "GD_Ticket", [](Stage& stage) { return engine::AddClamped(*stage.GD_Ticket, OpenGoldCaveEntry().tickets); },
          [](Stage& stage, const Json& keys) {
            stage.GD_Ticket = std::max(ReadWhole<int>(keys) - OpenGoldCaveEntry().tickets, 0);
          },
          [](Stage& stage) { stage.GD_Ticket = 0; })
      .AtLeast(0)
      .Column("GD_MaxDamage", &Stage::GD_Maxdamage)
      .AtLeast(0)
      .Column("GD_SelectReword", &Stage::GD_Select_Reword, Reword::골드)
      .AfterRead([](Stage& stage, const Json&) {
        stage.Select_Stage = std::clamp(stage.Select_Stage.Get(), 1, stage.current_Stage.Get());
      });
});

}  // namespace
