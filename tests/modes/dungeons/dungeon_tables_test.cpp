#include "growth/arcana/artifact.h"
#include "server/table_fixture.h"

namespace {

using DungeonTables = TableTest;

TEST_F(DungeonTables, ANewPlayerHasAllHisStamina) {
  Table::Of("SpiritForest").Create();
  EXPECT_EQ(game.Of<Artifact>().Stamina, 150);
}

}  // namespace
