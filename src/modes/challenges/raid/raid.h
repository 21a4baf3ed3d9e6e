#pragma once
#include "modes/challenges/ladders/ladder.h"
#include "modes/challenges/raid/raid_state.h"

// What the player does in the co-op raid. A refused action tells him why.

extern const Ladder kRaid;
constexpr const char* kRaidRanking = "raid";

// Gives the day's entry and the week's team where they are due. False when the week could not be begun.
bool RenewRaid();
bool EnterRaid(int floor);
bool ChangeTeam(int team);
// From 0: the highest that he has won, or the one after it once that has counted this week.
int RaidFloorToTry();

constexpr int ScoreCal(int floor) { return floor == 0 ? 0 : floor * 2 + 300; }
// The percent of final exp that the week's best floor gives, until the next week begins.
constexpr int RaidExpBonus(int floor) { return 3 * floor; }

// Each team's points, as the ranking has them. The record learns the player's own floor and rank on the way.
using TeamScores = std::array<int64_t, RaidState::kTeams>;
TeamScores ReadTeamScores();
