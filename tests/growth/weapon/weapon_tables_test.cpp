#include "growth/weapon/specificity.h"
#include "growth/weapon/weapon.h"
#include "server/table_fixture.h"

namespace {

using WeaponTables = TableTest;

TEST_F(WeaponTables, AnAwakeningTrackThatARowLacksIsNew) {
  Table::Of("Weapon").Read(
      {{"reinforce_Level", 51},
       {"SoulAwakening", R"({"Awakening_soul_Num":12,"Awakening_Option_Count":3,"Awakening_Fail_Count":4,)"
                         R"("SoulAbilty_Info_List":[{"pattern_Option":2,"soul_Option":5}]})"}});
  EXPECT_EQ(game.Of<Weapon>().reinforce_Level, 51);
  EXPECT_EQ(game.Of<Weapon>().Awakening_soul.Num, 12);
  EXPECT_EQ(game.Of<Weapon>().Awakening_soul.Abilty_Info_List[0], (AwakeningTrack::Line{문양::치명타피해량, 5}));
  EXPECT_EQ(game.Of<Weapon>().Awakening_immortality.Option_Count, 1);
}

TEST_F(WeaponTables, TraitsComeFromTheOlderColumns) {
  Table::Of("Specificity")
      .Read({{"Current_point", 9},
             {"Executor", 200},
             {"Conversion_Lv2", 7},
             {"Step_1", {{0, 1, 2, 14}, {1, 1, 0, 10}}},
             {"Step_2", {{"first", {{"Step", 1}, {"Index", 0}, {"Current_progress", 5}, {"Select_Index", 6}}}}}});
  const Specificity& traits = game.Of<Specificity>();
  EXPECT_EQ(traits.Specificity_Current_point, 9);
  EXPECT_EQ(traits.Executor[0], 200);
  EXPECT_EQ(traits.Conversion[1], 7);
  EXPECT_EQ(traits.Advanced_Step[0][0].Select_Index, 2);
  EXPECT_EQ(traits.Advanced_Step[0][1].Current_progress, 10);
  EXPECT_EQ(traits.Advanced_Step[1][0].Select_Index, 6);
}

}  // namespace
