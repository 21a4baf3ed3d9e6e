#pragma once
#include "backend/request.h"

namespace backend {

// {"rows"} of "group", "score" and "players": how many of each of the ranking's groups have that score.
inline Request RankingGroups(const std::string& ranking) { return {"rankingGroups", {{"ranking", ranking}}}; }

}  // namespace backend
