#pragma once
#include "backend/subject.h"

namespace backend {

// The ranking that a request names, one of players or of guilds.
const Ranking& RankingAskedFor(const Context& context, const Input& input, bool of_guilds = false);
// The player's place in a ranking; 0 without a score there.
int64_t RankOf(Context& context, const std::string& ranking, const std::string& player);
// Takes the player's scores out of all rankings, or puts those back whose season still runs.
void HideScores(Context& context, const std::string& player, bool hide);
// Of a player who is removed.
void ForgetScores(Context& context, const std::string& player);

}  // namespace backend
