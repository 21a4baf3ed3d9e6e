#include "battle/stage/stage.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/challenges/pve_class.h"
#include "modes/dungeons/training_center.h"
#include "player/contents.h"
#include "server/data_manager.h"
#include "server/tables/table.h"

namespace {

const TableOf<Stage> kStage(TableList::Stage, &Records::stage, [](auto& table) {
  table.Column("current_Stage", &Stage::current_Stage, 1)
      .Column("select_Stage", &Stage::Select_Stage, [] { return GameManager::instance->stage->current_Stage.Get(); })
      .Column("GD_Enter_Count", &Stage::GD_Enter_Count)
      .Column("Init_DateTime", &Stage::Init_DateTime, &DataManager::Now)
      .Column("SaveSpinel", &Stage::SaveSpinel)
      .Column("GD_Ticket", &Stage::GD_Ticket)
      .Column("GD_MaxDamage", &Stage::GD_Maxdamage)
      .Column("GD_SelectReword", &Stage::GD_Select_Reword, Reword::골드)
      .AfterRead([](Stage& stage, const Json&) {
        stage.Select_Stage = std::clamp(stage.Select_Stage.Get(), 1, stage.current_Stage.Get());
      });
});

// Columns that are no longer used, but still written.
void AddEmpty(TableOf<ChallengeStage>& table, std::string name) {
  table.Custom(
      std::move(name), [](ChallengeStage&) { return ""; }, [](ChallengeStage&, const Json&) {}, [](ChallengeStage&) {});
}

const TableOf<ChallengeStage> kChallengeStage(
    TableList::ChallengeStage, &Records::challengeStage, [](TableOf<ChallengeStage>& table) {
      table.Column<Index>("Darkness_Floor", &ChallengeStage::Darkness_Floor)
          .Column<Index>("SoldierSchool_Floor", &ChallengeStage::SoldierSchool_Floor)
          .Column("TestTower_Init", &ChallengeStage::TestTower_Init)
          .New(1)
          .Column("TestTower_Medal", &ChallengeStage::TestTower_Medal)
          .Column("TestTower_Floor_10", &ChallengeStage::TestTower_BestFloor)
          .Column<Index>("TestTower_BeforeFloor", &ChallengeStage::TestTower_BeforeFloor)
          .Column("TestTower_ClearFloors", &ChallengeStage::TestTower_ClearFloors,
                  [] { return std::vector<int>(GameManager::instance->challengeStage->TestTowerLevels()); })
          .Column("TestTower_ClearTime", &ChallengeStage::TestTower_ClearTime, "0")
          .Column("Swordsman_Floor", &ChallengeStage::Swordsman_BestFloor)
          .Column<Index>("Swordsman_BeforeFloor", &ChallengeStage::Swordsman_BeforeFloor)
          .Column("Swordsman_ClearTime", &ChallengeStage::Swordsman_ClearTime, "0")
          .Column<Index>("CurrentStage", &ChallengeStage::Challenge_CurrentNumber);
      AddEmpty(table, "Buff_InitDate");
      AddEmpty(table, "Buff_List");
      table.Column("GuildWar_InitTime", &ChallengeStage::Guildwar_InitDate, &DataManager::Now)
          .Column("GuildWar_Check", &ChallengeStage::Guildwar_EnterCheck)
          .Column<Index>("SkylandFloor", &ChallengeStage::Skyland_Floor)
          .Column<Index>("Teacher_Floor", &ChallengeStage::Teacher_Floor)
          .AfterRead([](ChallengeStage& stage, const Json&) {
            stage.TestTower_ClearFloors.resize(stage.TestTowerLevels());
            // The tower was reset once for everybody.
            if (stage.TestTower_Init >= 1) return false;
            stage.TestTower_Init = 1;
            stage.TestTower_BestFloor = 0;
            stage.TestTower_BeforeFloor = 0;
            return true;
          });
    });

const TableOf<ChallengeStage> kUnknownMen(TableList::UnknownMen, &Records::challengeStage, [](auto& table) {
  table.Column("InitTime", &ChallengeStage::Unknown_InitTime, &DataManager::Now)
      .Column("Clear_Count", &ChallengeStage::Unknown_Clear_Count)
      .template Column<Index>("MaxClearFloor", &ChallengeStage::Unknown_MaxClearFloor);
});

const TableOf<TrainingCenter> kTrainingCenter(TableList::TrainingCenter, &Records::trainingCenter, [](auto& table) {
  table.Column("Init_DateTime", &TrainingCenter::Init_DateTime, &DataManager::Now)
      .Column("TC_Enter_Count", &TrainingCenter::TC_Enter_Count)
      .Column("SaveCoverstone", &TrainingCenter::SaveCoverstone)
      .Column("TC_Ticket", &TrainingCenter::TC_Ticket)
      .Column("TC_MaxKill", &TrainingCenter::TC_MaxKill)
      .Column("MaxKill_Time", &TrainingCenter::TC_MaxKill_Time, [] { return DataManager::Now().AddDays(-2); });
});

std::vector<bool> NothingClaimed() {
  return std::vector<bool>(GameManager::instance->contents->WisdomPassData_List.size());
}

const TableOf<Contents> kWisdomCave(TableList::WisdomCave, &Records::contents, [](auto& table) {
  table.Column("Init_DateTime_New_7", &Contents::Wisdom_Init_DateTime, &DataManager::Now)
      .Column("Rank_Count", &Contents::Wisdom_Rank_Count,
              [] { return GameManager::instance->contents->Wisdom_Max_Rank_Count; })
      .Column("Init_Ver", &Contents::Wisdom_Init_Ver)
      .New(1)
      .Column("Total_Score", &Contents::Wisdom_total_Score)
      .template Column<FullLength<>>("PassFreeTake", &Contents::WisdomPassTake_Free_List, NothingClaimed)
      .template Column<FullLength<>>("PassPayTake", &Contents::WisdomPassTake_Pay_List, NothingClaimed)
      .AfterRead([](Contents& contents, const Json&) {
        if (contents.Wisdom_Init_Ver <= 0) Table::Of(TableList::WisdomCave).Create();  // a new season
      });
});

const TableOf<PVEClass> kPVE(TableList::PVE, &Records::pVEClass, [](auto& table) {
  table.Each({"First_Option", "Second_Option", "Third_Option", "Fourth_Option"}, &PVEClass::Option)
      .Column("Rank_Point", &PVEClass::Rank_Point)
      .Custom(
          "ExtraInfo", [](PVEClass& arena) { return arena.Get_MyAwakening_Info(); },
          [](PVEClass& arena, const Json& json) { FromJson(json, arena.ExtraInfo); },
          [](PVEClass& arena) { arena.ExtraInfo = arena.Get_MyAwakening_Info(); })
      .Column("Init_Time", &PVEClass::Init_Time, [] { return DataManager::Now().AddDays(-3); })
      .Column("Enter_Ticket", &PVEClass::Enter_Ticket);
});

}  // namespace
