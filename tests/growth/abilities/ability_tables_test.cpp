#include "growth/abilities/ability_state.h"
#include "server/table_fixture.h"

namespace {

using AbilityTables = TableTest;

TEST_F(AbilityTables, LimitBreaksStayWithinTheLoadedMaximum) {
  const AbilityState& state = game.Of<AbilityState>();
  const Table& table = Table::Of("Ability");
  table.Read({{"LimitBreak_real", {5000, 12.345, -3}}, {"BlackMarket_All", {100.9}}});
  EXPECT_EQ(state.암시장_Add[0], 100);
  EXPECT_EQ(state.Ability_한계돌파[0], 1950);
  EXPECT_EQ(state.Ability_한계돌파[1], 12.35);
  EXPECT_EQ(state.Ability_한계돌파[2], 0);

  table.Read({{"LimitBreak_real", R"({"한계돌파_최종HP":33.5})"}, {"BlackMarket_All", R"({"한계돌파_능력치HP":12})"}});
  EXPECT_EQ(state.Ability_한계돌파[6], 33.5);
  EXPECT_EQ(state.암시장_Add[5], 12);
}

TEST_F(AbilityTables, OldPresetsOfTheHighestGradeAreRolledAnew) {
  // A final attack of grade B, an armour, and a demerit of grade B.
  const char* preset = R"({"Number":1,"ablities":[{"Ablity_Type":2,"ablity_Rate":3,"Value__":1},)"
                       R"({"Ablity_Type":9,"ablity_Rate":3,"Value__":1},{},{},)"
                       R"({"Ablity_Type":2,"ablity_Rate":3,"Value__":-1}]})";
  const struct {
    Json row;
    bool anew;
  } cases[] = {{{{"Ability_Rate", 6}}, true},
               {{{"Ability_Rate", 5}}, false},
               {{{"Ability_Rate", 6}, {"Re_Balance_0712", true}}, false}};
  for (auto [row, anew] : cases) {
    row["ability_2"] = preset;  // a text says itself which preset it is
    Table::Of("Ability").Read(row);
    const auto& lines = game.Of<AbilityState>().ability_List[0];
    EXPECT_EQ(lines[0].Value__ >= 50 && lines[0].Value__ <= 65, anew) << row;
    EXPECT_EQ(lines[4].Value__ >= -65 && lines[4].Value__ <= -50, anew) << row;
    EXPECT_EQ(lines[1].Value__, 1) << row;
  }
}

}  // namespace
