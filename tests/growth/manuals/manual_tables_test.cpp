#include "growth/manuals/specific_sword_info.h"
#include "server/table_fixture.h"

namespace {

using ManualTables = TableTest;

TEST_F(ManualTables, ManualTraitsTakeTheTreesShape) {
  Table::Of("SpecificSword").Read({{"SkillLevels", "[[[12,5],[3]],[[4],[0],[0],[9]]]"}});
  EXPECT_EQ(game.Of<Specific_SwordInfo>().SkillLevels,
            (Specific_SwordInfo::Levels{{{{{12}, {3}, {0}}}, {{{4}, {0}, {0}}}, {{{0}, {0}, {0}}}}}));
}

TEST_F(ManualTables, SecretArtsAreStoredUnderTheirOwnNames) {
  const Json arts = ParseText(Table::Of("AwakeningSword").Write()["Awakening_List"]);
  EXPECT_EQ(arts.size(), 85);
  for (const char* name : {"Lv1_견고", "Lv7_혈맹", "Lv8_섬격", "Lv14_섬격", "Passive_폭검", "Passive_환검_Lv3"}) {
    EXPECT_TRUE(arts.contains(name)) << name;
  }
}

}  // namespace
