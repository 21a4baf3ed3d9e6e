#include "guild/guild_battle.h"
#include "server/table_fixture.h"

namespace {

using GuildTables = TableTest;

TEST_F(GuildTables, ANewPlayersBattleIsDueForItsReset) {
  Table::Of("GuildBattle").Create();
  EXPECT_EQ(game.Of<GuildBattle>().InitTime, engine::ServerTime(2026, 12, 24, 10, 30));
}

}  // namespace
