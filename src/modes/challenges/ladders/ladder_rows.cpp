#include "events/event_missions.h"
#include "growth/mercenaries/mercenary_state.h"
#include "modes/challenges/challenge_rankings.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/challenges/ladders/ladder.h"
#include "modes/hub/hub_tile.h"
#include "player/player_info.h"
#include "progress/hearthmark_quest.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"

using namespace engine;

namespace {

constexpr Color C(uint32_t rgb) { return Color::Hex(rgb); }

ChallengeStage& Record() { return *Game().challengeStage; }
int Count(const auto& rows) { return static_cast<int>(rows.size()); }

std::string NeedsAJob() { return *Game().playerInfo->Current_Job > ChangeJob::방랑자 ? "" : LadderText("전직조건"); }
TileState WhileTheJobDoes(const Ladder& ladder) { return TileState::Available(ladder.Admits(ladder.floor())); }
TileState Ready() { return TileState::Available(true); }

// --- The tiles ---

const HubTile kTeacherTile({.number = 3,
                            .tab = HubTab::도전,
                            .popup = "스승의가르침입장",
                            .look = {{C(0x2a7a8c), C(0xe4f4d0), "mountains?6EA09C,F2FAF0", "temple?C8B48A,A8503C",
                                      "trees?F09AB8,6E4450", "ground_bricks?A8A082", "clouds?F4FFF0"},
                                     "ladders/teacher",
                                     C(0x8fe0b8)},
                            .lock = NeedsAJob,
                            .state = [] { return WhileTheJobDoes(kTeacher); }});

const HubTile kCaveTile({.number = 5,
                         .tab = HubTab::도전,
                         .popup = "도전동굴입장",
                         .look = {{C(0x220e14), C(0x7a2e24), "cave_rocks?48202A", "cave_rocks?66302E",
                                   "cave_rocks?8A4636", "ground_stone?6A4038", "cave_top?34161C"},
                                  "👹",
                                  C(0xff8a66)},
                         .state = [] { return NextFloor(kChallengeCave); }});

const HubTile kAltarTile({.number = 7,
                          .tab = HubTab::도전,
                          .popup = "어둠의제단입장",
                          .look = {{C(0x0e0820), C(0x5a2488), "mountains?2E1E4C,7A5AB0", "temple?463070,C07AFF",
                                    "cave_rocks?2A1C48", "ground_bricks?3E2E62", "stars?E8D0FF"},
                                   "ladders/wraith",
                                   C(0xc08aff)},
                          .lock = NeedsAJob,
                          .state = [] { return WhileTheJobDoes(kAltar); }});

const HubTile kSchoolTile(
    {.number = 8,
     .tab = HubTab::도전,
     .popup = "용병훈련소입장",
     .look = {{C(0xc8783c), C(0xffe2a0), "hills?C9985A", "tower?A87A52,FFE0A0", "pines?6E8A3E,6A4630,86A04A",
               "ground?C8A060", "clouds?FFF0D0"},
              "🐗",
              C(0xffb866)},
     .lock = [] { return Game().Of<MercenaryState>().Soldier_Current_Index > 0 ? "" : LadderText("용병조건"); },
     .state = [] { return NextFloor(kTrainingSchool); }});

const HubTile kSkyTile({.number = 10,
                        .tab = HubTab::도전,
                        .popup = "하늘섬입장",
                        .look = {{C(0x3a8ae8), C(0xe0f6ff), "sky_islands?9AD0A0,A89CB8", "clouds?FFFFFF",
                                  "sky_islands?7CC66C,9A7A5A", "ground?8CCB74", "clouds?FFFFFF"},
                                 "🦅",
                                 C(0x8fd0ff)},
                        .level = 45'000,
                        .state = [] { return NextFloor(kSkyIsland); }});

const HubTile kPathTile({.number = 11,
                         .tab = HubTab::랭킹,
                         .popup = "검사의길입장",
                         .look = {{C(0x6a2a44), C(0xffb070), "mountains?8A4A5E,FFD8C0", "pines?5A3444,3A2430,74404C",
                                   "trees?D8503C,4A2A2A", "ground_stone?7A5450", "clouds?FFC8A8"},
                                  "ladders/swordsman",
                                  C(0xff9a8a)},
                         .level = 5'000,
                         .state = Ready,
                         .rest = RestsOnMondayMorning});

const HubTile kTowerTile({.number = 12,
                          .tab = HubTab::랭킹,
                          .popup = "시험의탑입장",
                          .look = {{C(0x141c48), C(0x5a78c0), "clouds?8A9AD8", "tower?4A5894,FFE08A",
                                    "tower?323E72,9AE0FF", "ground_bricks?56629A", "stars?FFFFFF"},
                                   "🐉",
                                   C(0xa8b8ff)},
                          .level = 10'000,
                          .state = Ready,
                          .rest = RestsOnMondayMorning});

// --- What floors pay ---

PaidAction PayCave(int floor) {
  return {.change =
              [] {
                Game().hearthmarkQuest->FastGrowth_Quest_Set(HearthmarkQuest::kCaveFloors, 1, true);
                CountForEventMissions(EventDeed::도전동굴);
              },
          .gain = {{Reword::커버스톤, Record().chanllengeMonsters.at(floor).RewordCount}},
          .tables = {TableList::ChallengeStage}};
}

PaidAction PayAltar(int floor) {
  const DarknessMonster_Struct& row = Record().DarknessMonsters.at(floor);
  PaidAction clear{.log = {"어둠의제단", {{"현재층수", floor}}},
                   .change =
                       [&row] {
                         if (row.Type == 0) Game().playerInfo->Job_Damage += row.Get_JobAttack;
                         CountForEventMissions(EventDeed::어둠의제단);
                       },
                   .tables = {TableList::ChallengeStage, TableList::PlayerInfo}};
  if (row.Type == 1) clear.gain = {{Reword::전직포인트, row.JobPoint}};
  if (row.Type == 2) clear.gain = {{Reword::전직티켓, row.JobSKillInit}};
  return clear;
}

std::string AltarPrize(int floor) {
  const DarknessMonster_Struct& row = Record().DarknessMonsters.at(floor);
  return row.Type == 0 ? Format(LadderText("전직공격력"), Publiclibrary::Change_Unit(row.Get_JobAttack)) : "";
}

PaidAction PaySchool(int floor) {
  constexpr std::array kGoods{Reword::스피넬, Reword::용병의징표, Reword::용병포인트};
  const SoldierSchoolMonster_Struct& row = Record().SoldierSchoolMonsters.at(floor);
  return {.log = {"용병훈련소", {{"현재층수", floor + 1}}},
          .change = [] { CountForEventMissions(EventDeed::용병훈련소); },
          .gain = {{kGoods.at(row.RewardType), row.Reward}},
          .tables = {TableList::ChallengeStage}};
}

PaidAction PaySkyIsland(int floor) {
  constexpr int kOfferings = 15;
  return {.log = {"하늘섬", {{"성공전층수", floor}}},
          .change = [] { CountForEventMissions(EventDeed::하늘섬); },
          .gain = {{Reword::신비한알, Record().SkylandMonsters.at(floor).Count}, {Reword::바친제물, kOfferings}},
          .tables = {TableList::ChallengeStage}};
}

}  // namespace

TileState NextFloor(const Ladder& ladder) {
  return {.text = ladder.FloorName(std::min(*ladder.floor(), ladder.floors() - 1) + 1)};
}

// --- The ladders ---

constinit const Ladder kChallengeCave{
    .tile = kCaveTile,
    .scene = "ChallengeDungeon",
    .success = "도전동굴성공",
    .rules = {.hurries = true},
    .floor = []() -> auto& { return Record().Challenge_CurrentNumber; },
    .floors = [] { return Record().Set_MaxLevel(); },
    .boss =
        [](int floor) {
          const ChanllengeMonster& row = Record().chanllengeMonsters.at(floor);
          return LadderFloor{
              row.Hp, row.Damage, row.Armor, 0, 0, {}, LookOfMonster(row.Boss_Obj % kMonsterKinds, true)};
        },
    .pay = PayCave};

constinit const Ladder kTeacher{.tile = kTeacherTile,
                                .scene = "Teacher",
                                .success = "스승의가르침성공팝업",
                                .unit = "단계",
                                .rules = {.hurries = true},
                                .seconds = 10,
                                .floor = []() -> auto& { return Record().Teacher_Floor; },
                                .floors = [] { return Record().Teacher_Floor_Set_MaxLevel(); },
                                .boss =
                                    [](int floor) {
                                      const TeacherMonster_Struct& row = Record().TeacherMonsters.at(floor);
                                      return LadderFloor{row.Hp,          row.Damage,  row.Armor,
                                                         row.Magic_armor, row.Evasion, ChangeJob(row.Condition)};
                                    },
                                .pay = [](int) { return PaidAction{.tables = {TableList::ChallengeStage}}; },
                                .prize = [](int) { return LadderText("가르침"); }};

constinit const Ladder kAltar{.tile = kAltarTile,
                              .scene = "DarknessTest",
                              .success = "어둠의제단성공",
                              .floor = []() -> auto& { return Record().Darkness_Floor; },
                              .floors = [] { return Record().Darkness_Set_MaxLevel(); },
                              .boss =
                                  [](int floor) {
                                    const DarknessMonster_Struct& row = Record().DarknessMonsters.at(floor);
                                    return LadderFloor{row.Hp,          row.Damage, row.Armor,
                                                       row.Magic_armor, 0,          ChangeJob(row.Condition)};
                                  },
                              .pay = PayAltar,
                              .prize = AltarPrize};

constinit const Ladder kTrainingSchool{
    .tile = kSchoolTile,
    .scene = "TrainingSchool",
    .success = "용병훈련소성공",
    .floor = []() -> auto& { return Record().SoldierSchool_Floor; },
    .floors = [] { return Record().SoldierSchool_Set_MaxLevel(); },
    .boss =
        [](int floor) {
          constexpr std::array kPictures{"🐢", "🐗", "🦖"};  // by his pattern
          const SoldierSchoolMonster_Struct& row = Record().SoldierSchoolMonsters.at(floor);
          const MonsterLook look{.picture = kPictures.at(row.Type), .size = 1};
          return LadderFloor{row.Hp, row.Damage, row.Armor, row.Magic_armor, 0, {}, look};
        },
    .pay = PaySchool};

constinit const Ladder kSkyIsland{
    .tile = kSkyTile,
    .scene = "SkyIsland",
    .success = "하늘섬성공",
    .rules = {.Max_time = 35, .wins_by_time = true, .uses_arcana = false, .has_boss = false},
    .floor = []() -> auto& { return Record().Skyland_Floor; },
    .floors = [] { return Record().Skyland_Set_MaxLevel(); },
    .boss =
        [](int floor) {
          const SkylandMonster_Struct& row = Record().SkylandMonsters.at(floor);
          return LadderFloor{row.Hp, row.Damage};
        },
    .pay = PaySkyIsland};

constinit const Ladder kSwordsmanPath{.tile = kPathTile,
                                      .scene = "SwordsmanPath",
                                      .success = "검사의길성공팝업",
                                      .rules = {.hurries = true},
                                      .seconds = 30,
                                      .leads_on = false,
                                      .floor = []() -> auto& { return Record().Swordsman_CurrentFloor; },
                                      .floors = [] { return Count(Record().SwordsmanMonsters); },
                                      .boss =
                                          [](int floor) {
                                            const auto& row = Record().SwordsmanMonsters.at(floor);
                                            return LadderFloor{row.Hp, row.Damage, row.Armor, row.MagicArmor};
                                          },
                                      .post = Swordsman_DataSave};

constinit const Ladder kTower{.tile = kTowerTile,
                              .scene = "TestTower",
                              .success = "시험의탑성공팝업",
                              .seconds = 10,
                              .floor = []() -> auto& { return Record().TestTower_CurrentFloor; },
                              .floors = [] { return Count(Record().TestTowerMonsters); },
                              .boss =
                                  [](int floor) {
                                    const auto& row = Record().TestTowerMonsters.at(floor);
                                    return LadderFloor{row.Hp, row.Damage, row.Armor, row.MagicArmor, row.Evasion};
                                  },
                              .post = TestTower_DataSave,
                              .is_open =
                                  [](int floor) {
                                    const auto& row = Record().TestTowerMonsters.at(floor);
                                    return row.Floor - 1 <= Record().TestTower_ClearFloors.at(row.Level - 1);
                                  }};
