#include <gtest/gtest.h>

#include "engine/base/random.h"
#include "events/minigames/excavation/relic_excavation.h"
#include "events/play_time.h"
#include "growth/mercenaries/mercenary_state.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/wisdom/wisdom_cave_state.h"
#include "progress/hearthmark_quest.h"
#include "server/game_clock.h"
#include "server/tables/table.h"

// Every player table, whatever it describes, against the same promises.
namespace {

// Columns whose value isn't free: it follows from others, or always is the same.
const std::set<std::string> kBound{"Ability.Re_Balance_0712", "ChallengeStage.Buff_InitDate",
                                   "ChallengeStage.Buff_List", "PVE.ExtraInfo", "PlayerInfo.Repayment"};
// Members that only tell which one an entry is.
const std::set<std::string> kNaming{"Number"};
// Values for columns that a new player has empty, or that take only certain ones.
const std::map<std::string, Json> kSamples = [] {
  std::map<std::string, Json> samples{
      {"Ability.LimitBreak_Options", R"([{"Ablity_Type":2,"ablity_Rate":3,"Value__":4.5}])"},
      {"Attendance.Popularity_owner_inDate_List", R"(["a","b"])"},
      {"Ended.List", Json::array({{{"At", "2026-12-26T01:00:00.000Z"}, {"Before", "{}"}, {"After", "{}"}}})},
      {"Event_28.SeasonEnd", "2031-02-01"},
      {"WisdomCave.Rank_Count", 0},
      {"Scores.Kept", Json::array({{{"ranking", "a"},
                                    {"table", "b"},
                                    {"columns", "c"},
                                    {"score", 5},
                                    {"season_end", "2026-12-26T01:00:00.000Z"}}})},
      {"SoldierRequest.ProceedingRequest",
       R"([{"Index":4,"EndTime":"2026-12-26T01:00:00.000Z","Soldier_1":0,"Soldier_2":3,"Soldier_3":16}])"}};
  for (int preset = 1; preset <= 3; ++preset) {
    Json lines = Json::array();
    for (const double value : {21, 22, 23, 24, -25}) {
      lines.push_back({{"Ablity_Type", preset}, {"ablity_Rate", 1}, {"Value__", value}});
    }
    samples["Ability.ability_" + std::to_string(preset)] = Json{{"Number", preset}, {"ablities", lines}}.dump();
  }
  for (int step = 0; step < 12; ++step) {
    Json& items = samples["Specificity.Step_" + std::to_string(step + 1)];
    for (int item = 0; item < 5; ++item) items.push_back({item, step, item + 2, item + 9});
  }
  return samples;
}();

// Another value of the same form, down to the members of a JSON text.
Json Changed(const Json& value) {
  if (value.is_boolean()) return !value.get<bool>();
  if (value.is_number_float()) return value.get<double>() + 1;
  if (value.is_number()) return value.get<int64_t>() == 1 ? 2 : 1;
  if (value.is_structured()) {
    Json changed = value;
    for (auto& [name, member] : changed.items()) {
      if (!kNaming.contains(name)) member = Changed(member);
    }
    return changed;
  }
  const std::string text = value.get<std::string>();
  if (text == "O" || text == "X") return text == "O" ? "X" : "O";
  if (engine::ServerTime::Parse(text)) return "2031-02-03T04:05:06.700Z";
  if (const Json inner = Json::parse(text, nullptr, false); inner.is_structured()) return Changed(inner).dump();
  return engine::ParseNumber<int>(text, -1) >= 0 ? "7" : "other";
}

// What a value may have become on a bad day, or on a foreign server.
std::vector<Json> Damaged(const Json& value) {
  static const std::string kNested = std::string(60'000, '[') + std::string(60'000, ']');
  std::vector<Json> damaged{nullptr,    true,      -1,     99999999999,           1e300,         "",
                            "x",        "[]",      "{",    std::string(400, '9'), Json::array(), Json::object(),
                            {{"a", 1}}, {nullptr}, kNested};
  const Json inner = value.is_string() ? Json::parse(value.get<std::string>(), nullptr, false) : value;
  if (!inner.is_structured()) return damaged;
  const auto add = [&](const Json& json) { damaged.push_back(value.is_string() ? Json(json.dump()) : json); };
  for (const auto& [name, member] : inner.items()) {
    for (const Json& bad : {Json(nullptr), Json("x"), Json(-1), Json(1e300), Json::array()}) {
      Json one_bad = inner;
      (inner.is_array() ? one_bad[std::stoul(name)] : one_bad[name]) = bad;
      add(one_bad);
    }
  }
  if (inner.is_array()) {
    Json longer = inner;
    longer.insert(longer.end(), inner.begin(), inner.end());
    add(longer);
    if (!inner.empty()) add({inner.front()});
  }
  return damaged;
}

class AllTables : public testing::TestWithParam<const Table*> {
 protected:
  AllTables() {
    game.Of<GameClock>().time = engine::ServerTime(2026, 12, 26, 10, 30);
    game.Of<ChallengeStage>().TestTowerMonsters.assign(30, {.Level = 3, .Floor = 10});
    game.Of<WisdomCaveState>().WisdomPassData_List.resize(3);
    game.Of<MercenaryState>().Solider_Request_struct_List.resize(8);
    game.Of<HearthmarkQuest>().AdventureGuide_QuestDatas = {{.QuestActive = 1}, {}, {.QuestActive = 1}};
    game.Of<PlayTimeRewards>().접속보상차트데이터.resize(3);
    game.Of<RelicExcavation>().RelicExcavationRewardChart_List = {{.Index = 0}, {.Index = 1}};
    table.Create();
    for (const auto& [name, value] : table.Write().items()) {
      const auto sample = kSamples.find(table.Name() + "." + name);
      filled[name] = sample == kSamples.end() ? Changed(value) : sample->second;
      if (filled[name] == value) ADD_FAILURE() << table.Name() << "." << name << " needs a sample";
    }
  }

  // The row that the record gives after it has read `row`.
  Json Reread(const Json& row) {
    engine::SeedChance(1);
    table.Read(row);
    return table.Write();
  }

  GameManager game;
  const Table& table = *GetParam();
  Json filled;  // every column with a value that a new player doesn't have
};

TEST_P(AllTables, ReadBackWhatTheyWrote) {
  const Json written = Reread(filled);
  for (const auto& [name, value] : filled.items()) {
    if (!kBound.contains(table.Name() + "." + name)) EXPECT_EQ(written[name], value) << table.Name() << "." << name;
  }
}

TEST_P(AllTables, GiveDefaultsForMissingColumns) {
  const Json defaults = Reread(Json::object());
  Reread(filled);
  EXPECT_EQ(Reread(Json::object()), defaults);
}

// Saves find by the bytes what has changed.
TEST_P(AllTables, RefuseDamageOrReadSoundValuesAndTellThemByTheirBytes) {
  const Json whole = Reread(filled);
  const std::string bytes = table.Bytes();
  for (const auto& [name, value] : filled.items()) {
    for (const Json& damage : Damaged(value)) {
      SCOPED_TRACE(table.Name() + "." + name + " = " + damage.dump().substr(0, 200));
      Json row = filled;
      row[name] = damage;
      try {
        const Json sound = Reread(row);
        if (sound != whole) EXPECT_NE(table.Bytes(), bytes);
        EXPECT_EQ(Reread(sound), sound);
        EXPECT_EQ(Reread(filled), whole);
        EXPECT_EQ(table.Bytes(), bytes);
      } catch (const BadValue&) {
      }
    }
  }
}

std::vector<const Table*> Described() {
  std::vector<const Table*> tables;
  for (const auto& [id, table] : Table::All()) tables.push_back(table);
  return tables;
}

INSTANTIATE_TEST_SUITE_P(Every, AllTables, testing::ValuesIn(Described()),
                         [](const auto& info) { return info.param->Name(); });

}  // namespace
