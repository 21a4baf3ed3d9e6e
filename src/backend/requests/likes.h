#pragma once
#include "backend/request.h"

namespace backend {

// The codes of a like's 409.
inline constexpr std::string_view kLikedToday = "LikedToday", kLikedThisMonth = "LikedThisMonth";

// Raises "Popularity" in that player's row of "Attendance". 403 for oneself, 404 without the row, 409 for a second like
// on one day of the server, or for the same player in one month.
inline Request Like(const std::string& player) { return {"like", {{"player", player}}}; }

}  // namespace backend
