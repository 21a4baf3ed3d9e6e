// The rankings of players. The service believes the scores that a game reports.
#include "backend/subjects/rankings.h"

#include "backend/json_text.h"
#include "backend/subjects/accounts.h"
#include "backend/subjects/mail.h"
#include "backend/subjects/rows.h"

namespace backend {
namespace {

constexpr size_t kLargestExtra = 1 << 10;  // bytes of the columns that a place shows
constexpr int kPaidTogether = 500;         // players
constexpr int kMostGroups = 9;             // of a ranking

std::string ScoresOf(const std::string& ranking, int64_t round) {
  return round == 0 ? ranking : ranking + "#" + std::to_string(round);
}

const Ranking& RankingOf(const Context& context, const Input& input) {
  const std::string& id = input.Text("ranking");
  for (const Ranking& ranking : context.options.rankings) {
    if (ranking.id == id && !ranking.of_guilds) return ranking;
  }
  Refuse(404, "NotFound", "there is no ranking " + id);
}

// The name under which the running season's scores are kept. Those of one that has ended stay under theirs until its
// players are paid.
std::string SeasonOf(Context& context, const Ranking& ranking) {
  const Query row = context.Run("SELECT round FROM seasons WHERE ranking = $1", ranking.id);
  return ScoresOf(ranking.id, row ? row.Number(0) : 0);
}

int64_t ScoreOf(const Json& value) {
  const std::string text = value.is_string() ? value.get<std::string>() : value.dump();
  int64_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) Refuse(400, "BadParameter", "that is no score");
  return number;
}

// Scores within about a hundredth of each other form a band, and the players of each band are kept counted. A rank
// then needs only those of one band counted. Returns the highest score of the band, by which it is known.
int64_t BandOf(int64_t score) {
  constexpr int kLeadingBits = 8;
  const int lower_bits = std::max(0, static_cast<int>(std::bit_width(static_cast<uint64_t>(score))) - kLeadingBits);
  return score | ((int64_t{1} << lower_bits) - 1);
}

void CountInBand(Context& context, const std::string& ranking, int64_t score, int64_t players) {
  context.Run(
      "INSERT INTO score_bands VALUES ($1, $2, $3) "
      "ON CONFLICT (ranking, band) DO UPDATE SET players = score_bands.players + $3",
      ranking, BandOf(score), players);
  // Or one player could leave thousands, over which every page passes.
  if (players < 0) {
    context.Run("DELETE FROM score_bands WHERE ranking = $1 AND band = $2 AND players = 0", ranking, BandOf(score));
  }
}

// A group's players are counted as those of a ranking of its own.
std::string GroupOf(const std::string& season, int64_t group) { return season + "/" + std::to_string(group); }

// 0 for who is in none.
int64_t GroupIn(const Ranking& ranking, const std::string& columns) {
  if (ranking.groups == 0) return 0;
  const Json group = ReadJson(columns).value().value(ranking.group, Json());
  return group.is_number_integer() && group >= 1 && group <= ranking.groups ? group.get<int64_t>() : 0;
}

// A place that a player takes (1) or gives up (-1).
struct Step {
  int64_t score = 0;
  std::string columns;
  int64_t players = 0;
};

// All change the bands in one order: two who went up and down between the same ones would wait for each other.
void Count(Context& context, const Ranking& ranking, const std::string& season, std::initializer_list<Step> steps) {
  std::map<std::pair<std::string, int64_t>, int64_t> bands;
  for (const auto& [score, columns, players] : steps) {
    if (score <= 0) continue;
    bands[{season, BandOf(score)}] += players;
    if (const int64_t group = GroupIn(ranking, columns)) bands[{GroupOf(season, group), BandOf(score)}] += players;
  }
  for (const auto& [band, players] : bands) {
    if (players != 0) CountInBand(context, band.first, band.second, players);
  }
}

// For scores from before there were bands, or groups.
void CountBands(Context& context) {
  if (!context.Run("SELECT 1 FROM score_bands LIMIT 1")) {
    for (auto row = context.Run("SELECT ranking, score, count(*) FROM scores GROUP BY ranking, score"); row;
         row.Next()) {
      CountInBand(context, row.Text(0), row.Number(1), row.Number(2));
    }
  }
  for (const Ranking& ranking : context.options.rankings) {
    if (ranking.groups == 0) continue;
    const std::string season = SeasonOf(context, ranking);
    if (context.Run("SELECT 1 FROM score_bands WHERE ranking >= $1 AND ranking <= $2 LIMIT 1", GroupOf(season, 1),
                    GroupOf(season, ranking.groups))) {
      continue;
    }
    for (auto row = context.Run("SELECT score, columns FROM scores WHERE ranking = $1", season); row; row.Next()) {
      if (const int64_t group = GroupIn(ranking, row.Text(1))) {
        CountInBand(context, GroupOf(season, group), row.Number(0), 1);
      }
    }
  }
}

Json Post(Context& context, const Input& input) {
  RequireNickname(context);
  const Ranking& ranking = RankingOf(context, input);
  const Json& columns = ColumnsOf(input);
  const int64_t score = ScoreOf(Input(columns).Any(ranking.score.c_str()));
  if (score > ranking.most) Refuse(400, "BadParameter", "the content gives no such score");
  const Json row = MergeColumns(context, context.player, input.Text("table"), input.Text("inDate"), columns);
  Json extra = Json::object();
  for (const std::string& column : ranking.extra) {
    if (row.contains(column)) extra[column] = row[column];
  }
  if (extra.dump().size() > kLargestExtra) Refuse(413, "TooLarge", "the columns are too large for a ranking");
  for (Json& value : extra) {  // may be words to his rivals
    if (value.is_string()) value = Masked(value, context.options, "insults");
  }
  const std::string shown = extra.dump();
  const std::string season = SeasonOf(context, RankingOf(context, input));
  const Query old =
      context.Run("SELECT score, columns FROM scores WHERE ranking = $1 AND player = $2", season, context.player);
  Count(context, ranking, season, {old ? Step{old.Number(0), old.Text(1), -1} : Step(), {score, shown, 1}});
  if (score <= 0) {  // is no score, and earns no prize
    context.Run("DELETE FROM scores WHERE ranking = $1 AND player = $2", season, context.player);
    return Json::object();
  }
  context.Run(
      "INSERT INTO scores VALUES ($1, $2, $3, $4, $5) "
      "ON CONFLICT (ranking, player) DO UPDATE SET score = excluded.score, columns = excluded.columns, "
      "reached_at = CASE WHEN scores.score = excluded.score THEN scores.reached_at ELSE excluded.reached_at END",
      season, context.player, score, ToText(context.now), shown);
  return Json::object();
}

// Adds rows of nickname, score, player and columns, which stand below `above` others, to a list of places.
void AddPlaces(Json& places, Query row, int64_t above) {
  for (; row; row.Next()) {
    Json place = ReadJson(row.Text(3)).value();
    place["nickname"] = row.Text(0);
    place["score"] = row.Number(1);
    place["rank"] = ++above;
    place["gamerInDate"] = row.Text(2);
    places.push_back(std::move(place));
  }
}

// Passes over whole bands, and then over the index alone.
Json Page(Context& context, const Input& input) {
  const std::string season = SeasonOf(context, RankingOf(context, input));
  const int64_t offset = input.Number("offset");
  const Query band = context.Run(
      "SELECT band, above FROM (SELECT band, sum(players) OVER (ORDER BY band DESC) - players AS above "
      "FROM score_bands WHERE ranking = $1) AS bands WHERE above <= $2 ORDER BY above DESC LIMIT 1",
      season, offset);
  if (!band) return {{"rows", Json::array()}};
  Json places = Json::array();
  AddPlaces(places,
            context.Run("SELECT (SELECT nickname FROM players WHERE in_date = page.player), page.score, page.player, "
                        "columns FROM (SELECT score, reached_at, player FROM scores WHERE ranking = $1 AND score <= $2 "
                        "ORDER BY score DESC, reached_at, player LIMIT $3 OFFSET $4) AS page JOIN scores ON "
                        "ranking = $1 AND scores.player = page.player "
                        "ORDER BY page.score DESC, page.reached_at, page.player",
                        season, band.Number(0), input.Number("limit", 0, Input::kLongestPage), offset - band.Number(1)),
            offset);
  return {{"rows", std::move(places)}};
}

// Where the score of a player stands who has one.
int64_t CountAbove(Context& context, const std::string& season, const std::string& player, int64_t score,
                   const std::string& reached_at) {
  return context
      .Run(
          "SELECT (SELECT coalesce(sum(players), 0) FROM score_bands WHERE ranking = $1 AND band > $5) + "
          "(SELECT count(*) FROM scores WHERE ranking = $1 AND score > $2 AND score <= $5) + "
          "(SELECT count(*) FROM scores WHERE ranking = $1 AND score = $2 AND (reached_at, player) < ($3, $4))",
          season, score, reached_at, player, BandOf(score))
      .Number(0);
}

Json Groups(Context& context, const Input& input) {
  const Ranking& ranking = RankingOf(context, input);
  const std::string season = SeasonOf(context, ranking);
  Json rows = Json::array();
  for (int group = 1; group <= ranking.groups; ++group) {
    for (auto row =
             context.Run("SELECT band, players FROM score_bands WHERE ranking = $1 AND players > 0 ORDER BY band",
                         GroupOf(season, group));
         row; row.Next()) {
      rows.push_back({{"group", group}, {"score", row.Number(0)}, {"players", row.Number(1)}});
    }
  }
  return {{"rows", std::move(rows)}};
}

// Those above are only counted, and the neighbours are found from the own score outwards.
Json Own(Context& context, const Input& input) {
  const std::string ranking = SeasonOf(context, RankingOf(context, input));
  const int64_t gap = input.Number("gap", 0, Input::kLongestPage / 2);
  const Query own =
      context.Run("SELECT score, reached_at FROM scores WHERE ranking = $1 AND player = $2", ranking, context.player);
  if (!own) Refuse(404, "NotFound", "the player has no score");
  const auto around = [&](const char* sql, auto... more) {
    return context.Run(sql, ranking, own.Number(0), own.Text(1), context.player, more...);
  };
  const int64_t above = CountAbove(context, ranking, context.player, own.Number(0), own.Text(1));
  Json places = Json::array();
  AddPlaces(places,
            around("SELECT (SELECT nickname FROM players WHERE in_date = player), score, player, columns FROM "
                   "(SELECT * FROM scores WHERE ranking = $1 AND score >= $2 AND "
                   "(score > $2 OR (reached_at, player) < ($3, $4)) ORDER BY score, reached_at DESC, player DESC "
                   "LIMIT $5) AS better ORDER BY score DESC, reached_at, player",
                   gap),
            above - std::min(above, gap));
  AddPlaces(places,
            around("SELECT (SELECT nickname FROM players WHERE in_date = player), score, player, columns FROM scores "
                   "WHERE ranking = $1 AND score <= $2 AND (score < $2 OR (reached_at, player) >= ($3, $4)) "
                   "ORDER BY score DESC, reached_at, player LIMIT $5",
                   gap + 1),
            above);
  return {{"rows", std::move(places)}};
}

// Pays the next players of a season that has ended, the best first. Returns whether there may be more.
bool PayPlayers(Context& context) {
  const Query season = context.Run("SELECT ranking, round, paid FROM unpaid_seasons ORDER BY ranking, round LIMIT 1");
  if (!season) return false;
  const std::string &id = season.Text(0), scores = ScoresOf(id, season.Number(1));
  const auto ranking = std::ranges::find(context.options.rankings, id, &Ranking::id);
  const Query best =
      context.Run("SELECT player FROM scores WHERE ranking = $1 ORDER BY score DESC, reached_at, player LIMIT $2",
                  scores, kPaidTogether);
  for (int64_t rank = season.Number(2); const std::string& player : best.cells) {
    context.Run("DELETE FROM scores WHERE ranking = $1 AND player = $2", scores, player);
    if (ranking == context.options.rankings.end()) continue;  // the game has it no more
    const auto reward = std::ranges::lower_bound(ranking->rewards, ++rank, {}, &Ranking::Reward::last_rank);
    if (reward != ranking->rewards.end()) {
      SendMail(context, player, MailKind::Ranking, ranking->mail, {reward->item});
    }
  }
  if (best.cells.size() == kPaidTogether) {
    context.Run("UPDATE unpaid_seasons SET paid = paid + $1 WHERE ranking = $2 AND round = $3", kPaidTogether, id,
                season.Number(1));
  } else {
    context.Run("DELETE FROM score_bands WHERE ranking = $1 OR (ranking >= $2 AND ranking <= $3)", scores,
                GroupOf(scores, 1), GroupOf(scores, kMostGroups));
    context.Run("DELETE FROM unpaid_seasons WHERE ranking = $1 AND round = $2", id, season.Number(1));
  }
  return true;
}

// The next season begins at once, however many players are to be paid.
void EndSeason(Context& context, const Ranking& ranking) {
  context.Run("INSERT INTO unpaid_seasons SELECT ranking, round, 0 FROM seasons WHERE ranking = $1", ranking.id);
  context.Run("UPDATE seasons SET round = round + 1 WHERE ranking = $1", ranking.id);
}

std::vector<Subject::SeasonEnd> Seasons(const Options& options) {
  std::vector<Subject::SeasonEnd> seasons;
  for (const Ranking& ranking : options.rankings) {
    if (ranking.of_guilds) continue;
    seasons.push_back(
        {ranking.id, ranking.season, ranking.end_hour, [&ranking](Context& context) { EndSeason(context, ranking); }});
  }
  return seasons;
}

const SubjectEntry kRankings({
    .name = "rankings",
    .schema = {R"(
CREATE TABLE scores (ranking TEXT NOT NULL, player TEXT NOT NULL, score BIGINT NOT NULL, reached_at TEXT NOT NULL,
                     columns TEXT NOT NULL, PRIMARY KEY (ranking, player));
CREATE INDEX scores_in_order ON scores (ranking, score DESC, reached_at, player);
CREATE TABLE seasons (ranking TEXT PRIMARY KEY, end_at TEXT NOT NULL);
)",
               R"(
CREATE TABLE score_bands (ranking TEXT NOT NULL, band BIGINT NOT NULL, players BIGINT NOT NULL,
                          PRIMARY KEY (ranking, band));
)",
               R"(
DELETE FROM scores WHERE score <= 0;
DELETE FROM score_bands WHERE band <= 0;
)",
               R"(
ALTER TABLE seasons ADD COLUMN round BIGINT NOT NULL DEFAULT 0;
CREATE TABLE unpaid_seasons (ranking TEXT NOT NULL, round BIGINT NOT NULL, paid BIGINT NOT NULL,
                             PRIMARY KEY (ranking, round));
)"},
    .operations = {{.name = "postScore", .run = Post, .first = true},
                   {.name = "rankingPage", .run = Page, .alone = true},
                   {.name = "rankingGroups", .run = Groups, .alone = true},
                   {.name = "ownRank", .run = Own, .alone = true}},
    .seasons = Seasons,
    .start = CountBands,
    .portion = PayPlayers,
});

void ForgetHidden(Context& context, const std::string& player) {
  context.Run("DELETE FROM scores WHERE ranking >= 'hidden ' AND ranking < 'hidden!' AND player = $1", player);
}

}  // namespace

int64_t RankOf(Context& context, const std::string& ranking, const std::string& player) {
  const auto found = std::ranges::find(context.options.rankings, ranking, &Ranking::id);
  if (found == context.options.rankings.end()) return 0;
  const std::string season = SeasonOf(context, *found);
  const Query own =
      context.Run("SELECT score, reached_at FROM scores WHERE ranking = $1 AND player = $2", season, player);
  return own ? CountAbove(context, season, player, own.Number(0), own.Text(1)) + 1 : 0;
}

void HideScores(Context& context, const std::string& player, bool hide) {
  const auto hidden = [](const std::string& season) { return "hidden " + season; };
  for (const Ranking& ranking : context.options.rankings) {
    if (ranking.of_guilds) continue;
    const std::string season = SeasonOf(context, ranking);
    const Query moved =
        context.Run("UPDATE scores SET ranking = $1 WHERE ranking = $2 AND player = $3 RETURNING score, columns",
                    hide ? hidden(season) : season, hide ? season : hidden(season), player);
    if (!moved) continue;
    Count(context, ranking, season, {{moved.Number(0), moved.Text(1), hide ? -1 : 1}});
  }
  if (!hide) ForgetHidden(context, player);  // what is left is of seasons that have ended
}

void ForgetScores(Context& context, const std::string& player) {
  HideScores(context, player, true);
  ForgetHidden(context, player);
}

}  // namespace backend
