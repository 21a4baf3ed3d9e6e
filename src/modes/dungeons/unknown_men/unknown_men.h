#pragma once
#include "modes/hub/allowance.h"
#include "modes/hub/hub_tile.h"

// The unknown men: a duel on a floor of the player's choice, which pays twice a day. Floors count from 0; the counters
// are `ChallengeStage`'s.

extern const Allowance kUnknownMenWins;
extern const HubTile kUnknownMen;

// A win pays the floor's fixed reward and one of the random ones, which have the numbers below it.
constexpr int kUnknownFixedReward = 6;
_Reword_Item Unknown_Getreword(int Number, int SelectFloor);

int UnknownWinsLeft();
bool EnterUnknownMen(int floor);  // or tells why not. Only a win uses an entry.
// Pays for the chosen floor: its fixed reward, the random one and the pet's.
std::vector<_Reword_Item> WinUnknownMen();

void OpenUnknownMenReward(const std::vector<_Reword_Item>& paid);
