#include "events/minigames/war/mini_game_war.h"

#include "server/tables/table.h"

namespace {

const TableOf<MiniGameWar> kTable("MiniGameWar", [](TableOf<MiniGameWar>& table) {
  table.Column("Score", &MiniGameWar::TotalScore).AtLeast(0);
});

}  // namespace
