#include "game_test.h"
#include "player/stats/calculate_manager.h"
#include "stand/scripted_game.h"

namespace {

std::map<std::string_view, std::string> Slots() {
  std::map<std::string_view, std::string> slots;
  Game().calculateManager->VisitSlots(
      [&](std::string_view name, const auto& slot) { slots[name] = engine::Format("{0}", slot); });
  return slots;
}

// A feature fills its slots at two places: where something changes, and after the load. The late player's first visit
// raises something in nearly every feature.
TEST(SlotsTest, WhatPlayHasFilledIsWhatALoadFills) {
  ScriptedGame player({}, ScriptedGame::Pace::NeverStops, PlayerKind::Late);
  const auto at_first = Slots();
  player.PlayUntil(10);
  const auto played = Slots();
  ASSERT_NE(played, at_first);
  player.Restart();
  for (const auto& [name, loaded] : Slots()) EXPECT_EQ(loaded, played.at(name)) << name;
}

}  // namespace
