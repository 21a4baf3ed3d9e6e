#pragma once
#include "shell/game_manager.h"
#include "stand/in_turns.h"

namespace backend {
class Session;
}

// The late player has everything open, is a good way along in all of it but not at its end, and is rich. Empty screens
// hide most faults, so tests (`StartInMainScene(PlayerKind::Late)`) and the workbench (`--player late`) have him.
//
// Each feature says what he owns of it, in a file of its own in tools/late_player/:
//
//   const LateLines kWeapon(LateTurn::Features, [](GameManager& game) { game.Of<Weapon>().Weapon_Type = 60; });
//
// The lines find a new player's records, the charts and the date. They set what is stored, and neither pay nor ask the
// service: his rows are written from the records, and then he is loaded like anybody else.
enum class LateTurn {
  Hero,      // level, stage, stats and goods
  Features,  // which may build on those, and change them
  Last,      // what follows from other features
};
using LateLines = InTurns<LateTurn, void (*)(GameManager& game)>;

// What he has that lives at the service, such as a guild. He asked for it yesterday, so no waiting time is left.
using LateRequests = InTurns<LateTurn, void (*)(backend::Session& session)>;

// Turns the records into his, before the start is complete.
void MakeLatePlayer();
// Runs something with the clock a day back, which the game's own service follows and a server doesn't.
void Yesterday(const std::function<void()>& deed);
