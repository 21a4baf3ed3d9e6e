// The likes that players give each other: one a day, and to each player once a month.
#include "backend/requests/likes.h"

#include "backend/subjects/accounts.h"
#include "backend/subjects/rows.h"

namespace backend {
namespace {

// When today or this month began. A date that was wrong and has been set right since counts for nothing.
std::string BeginOf(const Context& context, Season season) {
  using namespace std::chrono;
  const auto clock = context.options.clock();
  auto begin = floor<days>(context.now + clock);
  if (season == Season::Month) begin -= days(unsigned(year_month_day(begin).day()) - 1);
  return ToText(begin - clock);
}

Json Give(Context& context, const Input& input) {
  RequireNickname(context);
  const std::string& liked = input.Text("player");
  if (liked == context.player) Refuse(403, "Forbidden", "nobody likes himself");
  const Json row = FirstRow(context, liked, kLikesTable);
  if (row.is_null()) Refuse(404, "NotFound", "there is no player " + liked);
  if (context.Run("SELECT 1 FROM likes WHERE player = $1 AND given_at >= $2", context.player,
                  BeginOf(context, Season::Day))) {
    Refuse(409, kLikedToday, "today's like is given");
  }
  const Query given = context.Run(
      "INSERT INTO likes VALUES ($1, $2, $3) ON CONFLICT (player, liked) DO UPDATE "
      "SET given_at = excluded.given_at WHERE likes.given_at < $4",
      context.player, liked, ToText(context.now), BeginOf(context, Season::Month));
  if (given.changed == 0) Refuse(409, kLikedThisMonth, "he was liked this month");
  const Json held = row.value(kLikesColumn, Json());
  const int64_t before = held.is_number_integer() ? held.get<int64_t>() : 0;
  const int64_t likes = std::clamp<int64_t>(before, 0, std::numeric_limits<int>::max() - 1) + 1;
  MergeColumns(context, liked, kLikesTable, row.at("inDate"), {{kLikesColumn, likes}});
  return {{kLikesColumn, likes}};
}

// They outlast their month by the days that a date may be wrong.
bool ForgetLikes(Context& context) {
  return context.Forget(
      "DELETE FROM likes WHERE (player, liked) IN (SELECT player, liked FROM likes WHERE given_at < $1 LIMIT $2)",
      ToText(context.now - std::chrono::days(40)));
}

const SubjectEntry kLikes({
    .name = "likes",
    .schema = {R"(
CREATE TABLE likes (player TEXT NOT NULL, liked TEXT NOT NULL, day_end TEXT NOT NULL, month_end TEXT NOT NULL,
                    PRIMARY KEY (player, liked));
CREATE INDEX likes_by_age ON likes (month_end);
)",
               // Without its last letter the text stands just before the end of the day.
               R"(
DROP INDEX likes_by_age;
ALTER TABLE likes RENAME COLUMN day_end TO given_at;
UPDATE likes SET given_at = substr(given_at, 1, 23);
ALTER TABLE likes DROP COLUMN month_end;
CREATE INDEX likes_by_age ON likes (given_at);
)"},
    .operations = {{"like", Give}},
    .of_player = {"DELETE FROM likes WHERE player = $1 OR liked = $1"},
    .portion = ForgetLikes,
});

}  // namespace
}  // namespace backend
