#include "progress/guides/guides.h"
#include "progress/mission.h"
#include "progress/quest.h"
#include "server/tables/chart_bounds.h"
#include "server/tables/table.h"

namespace {

const RecordOf<Mission, OnlineMission> kRecord;

const TableRules kMissionRules{"Mission", {.order = 301, .after = {"PlayerInfo"}, .percent = 35}};
const TableOf<Mission> kMission("Mission", [](TableOf<Mission>& table) {
  using Progress = EachOf<&Missions::Current_progress>;
  table.Column<Progress>("Mission_List", &Mission::mission_, Progress::Clear).AtLeast(0);
  const std::pair<const char*, size_t> categories[] = {
      {"Armor", 0},    {"Pet", 1},           {"Specificity", 2}, {"Relics", 3},
      {"Smeltery", 4}, {"SpencialSword", 5}, {"Offering", 6},    {"Rune", 10},
  };
  for (const auto& [name, category] : categories) {
    using IsClear = EachOf<&Missions::IsClear>;
    table.Column<IsClear>(
        std::string("AdventureRoad_") + name,
        [category](Mission& mission) -> auto& {
          return mission.adventureRoadMissions_.at(category).AdventureRoadMissionList;
        },
        IsClear::Clear);
  }
});

// The mission table once held the title and the first 57 achievements, each under its name.
void TakeOverAchievements(Mission& mission, const Json& row) {
  ReadMember(row, "Achievement_Title", mission.Achievement_Number);
  const auto list = row.find("Achievement_List");
  if (list == row.end()) return;
  const Json achievements = ParseText(*list);
  if (!achievements.is_object()) throw BadValue("Achievement_List: not a record");
  for (int i = 1; i <= 57; ++i) {
    const auto type = static_cast<AchievementType>(i);
    ReadMember(achievements, engine::EnumName(type), mission.Of(type));
  }
}

const TableRules kAchievementRules{
    "Achievement", {.order = 303, .after = {"PlayerInfo"}, .percent = 38, .open = {"Achievement_Title"}}};
const TableOf<Mission> kAchievement("Achievement", [](TableOf<Mission>& table) {
  using Count = EachOf<&Mission::Achievement::Count>;
  using IsClear = EachOf<&Mission::Achievement::IsClear, OxList>;
  table.Column("Achievement_Title", &Mission::Achievement_Number)
      .Within(AchievementType::없음, Mission::kAchievements)
      .Column<Count>("Achievement_Count_Datas", &Mission::achievements, Count::Clear)
      .AtLeast(0)
      .Column<IsClear>("Achievement_Clear_Datas", &Mission::achievements, IsClear::Clear)
      .ReadFirst({"Achievement_Count_Datas", "Achievement_Clear_Datas"})
      .TakesOver("Mission", TakeOverAchievements);
});

const TableRules kQuestRules{"Quest", {.order = 1190}};
const TableOf<Quest> kQuest("Quest", [](auto& table) {
  table.Column("Main_Index", &Quest::Main_Index)
      .Within(0, [] { return AllOf(Game().Of<Quest>().Quest_List); })
      .Column("Sub_Index", &Quest::Sub_Index)
      .Within(0, 12)
      .Column("Sub_Quest_Count", &Quest::Sub_Quest_Count)
      .AtLeast(0);
});

const auto& GuideQuests() { return Game().Of<HearthmarkQuest>().AdventureGuide_QuestDatas; }

const TableRules kAdventureGuideRules{"AdventureGuide", {.order = 900, .only_korea = true}};
const TableOf<HearthmarkQuest> kAdventureGuide("AdventureGuide", [](TableOf<HearthmarkQuest>& table) {
  // The guide's chart says how long both lists are.
  table
      .Column<FullLength<OxList>>("AdventureGuide_QuestClearDatas", &HearthmarkQuest::AdventureGuide_QuestClearDatas,
                                  [] { return std::vector<bool>(GuideQuests().size()); })
      .Column("AdventureGuide_StartDate", &HearthmarkQuest::AdventureGuide_StartDate, StartOfToday)
      .Column<FullLength<>>("AdventureGuide_ActiveTypeQuests", &HearthmarkQuest::AdventureGuide_ActiveTypeQuests,
                            [] {
                              return std::vector<int>(std::ranges::count(
                                  GuideQuests(), 1, &HearthmarkQuest::AdventureGuide_QuestData::QuestActive));
                            })
      .AtLeast(0);
});

const TableRules kFastGrowthRules{"FastGrowth", {.order = 901, .only_korea = true}};
const TableOf<HearthmarkQuest> kFastGrowth("FastGrowth", [](TableOf<HearthmarkQuest>& table) {
  table.Column("FastGrowth_QuestProgressRound", &HearthmarkQuest::FastGrowth_QuestProgressRound)
      .Within(0, GrowthQuest::kRounds)
      .Column("FastGrowth_QuestsProgress", &HearthmarkQuest::FastGrowth_QuestsProgress)
      .AtLeast(0)
      .Column<OxList>("FastGrowth_QuestsClear", &HearthmarkQuest::FastGrowth_QuestsClear)
      .Column("AdventureSupportAttendance_StartDate", &HearthmarkQuest::AdventureSupportAttendance_StartDate,
              StartOfToday)
      .Column<OxList>("AdventureSupportAttendance_ClaerDatas", &HearthmarkQuest::AdventureSupportAttendance_ClaerDatas)
      .Created([](HearthmarkQuest& quest) {
        quest.AdventureSupportAttendance_StartDate =
            StartOfToday().AddDays(-1);  // a new player begins on the second day
      });
});

}  // namespace
