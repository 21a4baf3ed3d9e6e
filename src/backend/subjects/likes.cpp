// The likes that players give each other: one a day, and to each player once a month.
#include "backend/requests/likes.h"

#include "backend/subjects/accounts.h"
#include "backend/subjects/rows.h"

namespace backend {
namespace {

Json Give(Context& context, const Input& input) {
  RequireNickname(context);
  const std::string& liked = input.Text("player");
  if (liked == context.player) Refuse(403, "Forbidden", "nobody likes himself");
  const Json row = FirstRow(context, liked, kLikesTable);
  if (row.is_null()) Refuse(404, "NotFound", "there is no player " + liked);
  const auto end = [&](Season season) { return ToText(EndOf(season, context.now, context.options.clock())); };
  // A day that ends earlier was one of a date that has been set right since.
  if (context.Run("SELECT 1 FROM likes WHERE player = $1 AND day_end >= $2", context.player, end(Season::Day))) {
    Refuse(409, kLikedToday, "today's like is given");
  }
  const Query given = context.Run(
      "INSERT INTO likes VALUES ($1, $2, $3, $4) ON CONFLICT (player, liked) DO UPDATE "
      "SET day_end = excluded.day_end, month_end = excluded.month_end WHERE likes.month_end <= $5",
      context.player, liked, end(Season::Day), end(Season::Month), ToText(context.now));
  if (given.changed == 0) Refuse(409, kLikedThisMonth, "he was liked this month");
  const Json held = row.value(kLikesColumn, Json());
  const int64_t before = held.is_number_integer() ? held.get<int64_t>() : 0;
  const int64_t likes = std::clamp<int64_t>(before, 0, std::numeric_limits<int>::max() - 1) + 1;
  MergeColumns(context, liked, kLikesTable, row.at("inDate"), {{kLikesColumn, likes}});
  return {{kLikesColumn, likes}};
}

// All of a month's become too old at once.
bool ForgetLikes(Context& context) {
  return context.Forget(
      "DELETE FROM likes WHERE (player, liked) IN (SELECT player, liked FROM likes WHERE month_end <= $1 LIMIT $2)",
      ToText(context.now));
}

const SubjectEntry kLikes({
    .name = "likes",
    .schema = {R"(
CREATE TABLE likes (player TEXT NOT NULL, liked TEXT NOT NULL, day_end TEXT NOT NULL, month_end TEXT NOT NULL,
                    PRIMARY KEY (player, liked));
CREATE INDEX likes_by_age ON likes (month_end);
)"},
    .operations = {{"like", Give}},
    .of_player = {"DELETE FROM likes WHERE player = $1 OR liked = $1"},
    .portion = ForgetLikes,
});

}  // namespace
}  // namespace backend
