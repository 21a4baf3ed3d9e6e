#pragma once
#include "prelude.h"

// The player's own likes. He knows those whom he liked by the id of their row of "Attendance".
bool HasLikedToday();
bool MayLikeThisMonth(const std::string& attendance_row);
// Likes another player, and tells how it went.
bool PopularityAdded(const std::string& player, const std::string& attendance_row);
