#pragma once
#include "backend/subject.h"

namespace backend {

// The likes that a player has received, in his row of this table. Only `like` writes them.
inline constexpr const char *kLikesTable = "Attendance", *kLikesColumn = "Popularity";

// The owner's first row of a table, as a player reads it; null where he has none. Asks for no right.
Json FirstRow(Context& context, const std::string& owner, const std::string& table);
// Adds a row to the player's own, and returns its id.
std::string AddRow(Context& context, const std::string& table, const Json& columns);
// Sets the named columns of the owner's row and leaves the others; 404 without the row. Returns all its columns. Its
// "updatedAt" tells when the owner was last here, so it moves only where he is the one who asks. Asks for no right.
Json MergeColumns(Context& context, const std::string& owner, const std::string& table, const std::string& id,
                  const Json& columns);
// The "columns" of a request, where a player may write them.
const Json& ColumnsOf(const Input& input);

}  // namespace backend
