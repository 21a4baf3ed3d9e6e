#pragma once
#include "backend/request.h"

namespace backend {

// {"rows"} of "group", "score" and "players": how many of each of the ranking's groups have that score. Those above 255
// are counted together with scores that are up to a hundredth lower.
inline Request RankingGroups(const std::string& ranking) { return {"rankingGroups", {{"ranking", ranking}}}; }

}  // namespace backend
