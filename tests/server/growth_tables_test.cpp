#include <gtest/gtest.h>

#include "growth/manuals/specific_sword_info.h"
#include "growth/weapon/specificity.h"
#include "growth/weapon/weapon.h"
#include "player/contents.h"
#include "server/tables/table.h"

namespace {

class GrowthTables : public testing::Test {
 protected:
  GameManager game;
};

TEST_F(GrowthTables, AnAwakeningTrackThatARowLacksIsNew) {
  Table::Of(TableList::Weapon)
      .Read({{"reinforce_Level", 51},
             {"SoulAwakening", R"({"Awakening_soul_Num":12,"Awakening_Option_Count":3,"Awakening_Fail_Count":4,)"
                               R"("SoulAbilty_Info_List":[{"pattern_Option":2,"soul_Option":5}]})"}});
  EXPECT_EQ(game.weapon->reinforce_Level, 51);
  EXPECT_EQ(game.weapon->Awakening_soul.Num, 12);
  EXPECT_EQ(game.weapon->Awakening_soul.Abilty_Info_List[0], (AwakeningTrack::Line{문양::치명타피해량, 5}));
  EXPECT_EQ(game.weapon->Awakening_immortality.Option_Count, 1);
}

TEST_F(GrowthTables, TraitsComeFromTheOlderColumns) {
  Table::Of(TableList::Specificity)
      .Read({{"Current_point", 9},
             {"Executor", 200},
             {"Conversion_Lv2", 7},
             {"Step_1", {{0, 1, 2, 40}, {1, 1, 0, 10}}},
             {"Step_2", {{"first", {{"Step", 1}, {"Index", 0}, {"Current_progress", 5}, {"Select_Index", 6}}}}}});
  const Specificity& traits = *game.specificity;
  EXPECT_EQ(traits.Specificity_Current_point, 9);
  EXPECT_EQ(traits.Executor[0], 200);
  EXPECT_EQ(traits.Conversion[1], 7);
  EXPECT_EQ(traits.Advanced_Step[0][0].Select_Index, 2);
  EXPECT_EQ(traits.Advanced_Step[0][1].Current_progress, 10);
  EXPECT_EQ(traits.Advanced_Step[1][0].Select_Index, 6);
}

TEST_F(GrowthTables, ManualTraitsTakeTheTreesShape) {
  Table::Of(TableList::SpecificSword).Read({{"SkillLevels", "[[[12,5],[3]],[[4],[0],[0],[9]]]"}});
  EXPECT_EQ(game.specific_SwordInfo->SkillLevels,
            (Specific_SwordInfo::Levels{{{{{12}, {3}, {0}}}, {{{4}, {0}, {0}}}, {{{0}, {0}, {0}}}}}));
}

TEST_F(GrowthTables, SecretArtsAreStoredUnderTheirOwnNames) {
  const Json arts = ParseText(Table::Of(TableList::AwakeningSword).Write()["Awakening_List"]);
  EXPECT_EQ(arts.size(), 85);
  for (const char* name : {"Lv1_견고", "Lv7_혈맹", "Lv8_섬격", "Lv14_섬격", "Passive_폭검", "Passive_환검_Lv3"}) {
    EXPECT_TRUE(arts.contains(name)) << name;
  }
}

TEST_F(GrowthTables, LimitBreaksStayWithinTheLoadedMaximum) {
  const Contents& contents = *game.contents;
  const Table& table = Table::Of(TableList::Ability);
  table.Read({{"LimitBreak_real", {5000, 12.345, -3}}, {"BlackMarket_All", {100.9}}});
  EXPECT_EQ(contents.암시장_Add[0], 100);
  EXPECT_EQ(contents.Ability_한계돌파[0], 1950);
  EXPECT_EQ(contents.Ability_한계돌파[1], 12.35);
  EXPECT_EQ(contents.Ability_한계돌파[2], 0);

  table.Read({{"LimitBreak_real", R"({"한계돌파_최종HP":33.5})"}, {"BlackMarket_All", R"({"한계돌파_능력치HP":12})"}});
  EXPECT_EQ(contents.Ability_한계돌파[6], 33.5);
  EXPECT_EQ(contents.암시장_Add[5], 12);
}

TEST_F(GrowthTables, OldPresetsOfTheHighestGradeAreRolledAnew) {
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
    Table::Of(TableList::Ability).Read(row);
    const auto& lines = game.contents->ability_List[0];
    EXPECT_EQ(lines[0].Value__ >= 50 && lines[0].Value__ <= 65, anew) << row;
    EXPECT_EQ(lines[4].Value__ >= -65 && lines[4].Value__ <= -50, anew) << row;
    EXPECT_EQ(lines[1].Value__, 1) << row;
  }
}

}  // namespace
