#include "backend/backend.h"

#include "backend/database.h"
#include "backend/secrets.h"

namespace backend {
namespace {

// One script a version of the file; those that players have are never changed.
constexpr const char* kSchema[] = {
    R"(
CREATE TABLE settings (name TEXT PRIMARY KEY, value BIGINT NOT NULL);
CREATE TABLE players (in_date TEXT PRIMARY KEY, account TEXT NOT NULL UNIQUE, secret_hash TEXT NOT NULL,
                      nickname TEXT UNIQUE);
CREATE TABLE player_rows (table_name TEXT NOT NULL, player TEXT NOT NULL, in_date TEXT NOT NULL,
                          updated_at TEXT NOT NULL, columns TEXT NOT NULL, PRIMARY KEY (table_name, player, in_date));
CREATE TABLE charts (name TEXT PRIMARY KEY, place BIGINT NOT NULL, version BIGINT NOT NULL, file_id TEXT NOT NULL,
                     content TEXT NOT NULL);
CREATE TABLE game_logs (in_date TEXT PRIMARY KEY, player TEXT NOT NULL, title TEXT NOT NULL, content TEXT NOT NULL);
)",
    R"(
CREATE TABLE mail (in_date TEXT PRIMARY KEY, player TEXT NOT NULL, kind BIGINT NOT NULL, content TEXT NOT NULL,
                   expiration_date TEXT NOT NULL, items TEXT NOT NULL);
CREATE INDEX mail_of_player ON mail (player, kind, in_date);
CREATE TABLE scores (ranking TEXT NOT NULL, player TEXT NOT NULL, score BIGINT NOT NULL, reached_at TEXT NOT NULL,
                     columns TEXT NOT NULL, PRIMARY KEY (ranking, player));
CREATE INDEX scores_in_order ON scores (ranking, score DESC, reached_at, player);
CREATE TABLE seasons (ranking TEXT PRIMARY KEY, end_at TEXT NOT NULL);
)",
    "ALTER TABLE players ADD COLUMN push BIGINT NOT NULL DEFAULT 0;",
};

// What another player may raise by one in a row that isn't his.
constexpr std::pair<std::string_view, std::string_view> kCounters[] = {{"Attendance", "Popularity"}};

// The service's own fields of a row, which no column may cover.
constexpr std::string_view kRowFields[] = {"inDate", "updatedAt", "owner_inDate"};

// New pages are taken over between requests; only without a pause, a request has to do it.
constexpr int kManyNewPages = 1000;
constexpr int kMostNewPages = 10000;

constexpr size_t kLongestNickname = 20;

struct Refusal {
  Answer answer;
};

[[noreturn]] void Refuse(int status, std::string_view code, std::string message) {
  throw Refusal{{status, std::string(code), std::move(message)}};
}

Json RowOf(const Query& row, const std::string& player) {
  Json all{{"inDate", row.Text(0)}, {"updatedAt", row.Text(1)}, {"owner_inDate", player}};
  all.update(Json::parse(row.Text(2)));
  return all;
}

Json Columns(const Json& body) {
  Json columns = body.at("columns");
  if (!columns.is_object()) Refuse(400, "BadParameter", "columns must be an object");
  for (const std::string_view field : kRowFields) columns.erase(std::string(field));
  return columns;
}

int64_t Count(const Json& body, const char* name) {
  return std::clamp<int64_t>(body.at(name), 0, std::numeric_limits<int>::max());
}

int64_t WholeNumber(const Json& value) {
  if (value.is_number_integer()) return value;
  const std::string text = value.is_string() ? value.get<std::string>() : "";
  int64_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (text.empty() || error != std::errc() || end != text.data() + text.size()) {
    Refuse(400, "BadParameter", value.dump() + " is no score");
  }
  return number;
}

// The first midnight after `now` with which a season of this kind ends.
Utc EndOf(Season season, Utc now) {
  constexpr auto kServerClock = std::chrono::hours(9);
  auto day = std::chrono::floor<std::chrono::days>(now + kServerClock);
  do {
    day += std::chrono::days(1);
  } while ((season == Season::Week && std::chrono::weekday(day) != std::chrono::Monday) ||
           (season == Season::Month && std::chrono::year_month_day(day).day() != std::chrono::day(1)));
  return day - kServerClock;
}

bool IsNickname(const std::string& text) {
  const auto letters = std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; });
  const bool controls = std::ranges::any_of(text, [](unsigned char byte) { return byte < ' ' || byte == 0x7F; });
  return !text.empty() && letters <= static_cast<ptrdiff_t>(kLongestNickname) && !controls && text.front() != ' ' &&
         text.back() != ' ';
}

// Reads what ToText writes; the first moment of all for anything else.
Utc FromText(const std::string& text) {
  int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0, millisecond = 0;
  if (std::sscanf(text.c_str(), "%d-%d-%dT%d:%d:%d.%dZ", &year, &month, &day, &hour, &minute, &second, &millisecond) !=
      7) {
    return {};
  }
  const auto date = std::chrono::year(year) / month / day;
  return std::chrono::sys_days(date) + std::chrono::hours(hour) + std::chrono::minutes(minute) +
         std::chrono::seconds(second) + std::chrono::milliseconds(millisecond);
}

}  // namespace

// All operations, with their rights and their SQL.
class Backend::Service {
 public:
  explicit Service(Options given);

  Utc Now() const;
  Answer Handle(const Request& request, const std::string& token);
  void Set(const std::string& setting, int value);
  Json Logs(const std::string& title);
  void SendOperatorMail(std::optional<std::string> player, const std::string& title,
                        const std::vector<MailItem>& items);
  void TidyUp();

  const Options options;
  Database database;

 private:
  enum class Needs { Nothing, OpenService, Player };
  struct Operation {
    Json (Service::*run)(const std::string& player, const Json& body);
    Needs needs = Needs::Player;
  };
  struct Token {
    std::string player;
    Utc end;
  };
  static const std::map<std::string_view, Operation> kOperations;

  Json Run(const std::string& operation, const Json& body, const std::string& token);
  const std::string& PlayerOf(const std::string& token);
  std::string NewId();
  void StoreCharts();
  Json Welcome(const std::string& player);

  Json ServerStatus(const std::string& player, const Json& body);
  Json LatestVersion(const std::string& player, const Json& body);
  Json ServerTime(const std::string& player, const Json& body);
  Json SignIn(const std::string& player, const Json& body);
  Json CheckToken(const std::string& player, const Json& body);
  Json RefreshToken(const std::string& player, const Json& body);
  Json SetNickname(const std::string& player, const Json& body);
  Json FindPlayer(const std::string& player, const Json& body);
  Json SetPush(const std::string& player, const Json& body);
  Json ReadOwnRows(const std::string& player, const Json& body);
  Json ReadPlayer(const std::string& player, const Json& body);
  Json Insert(const std::string& player, const Json& body);
  Json Update(const std::string& player, const Json& body);
  Json Delete(const std::string& player, const Json& body);
  Json Transaction(const std::string& player, const Json& body);
  Json ChartList(const std::string& player, const Json& body);
  Json ChartRows(const std::string& player, const Json& body);
  Json Log(const std::string& player, const Json& body);
  Json MailList(const std::string& player, const Json& body);
  Json ReceiveMail(const std::string& player, const Json& body);
  Json PostScore(const std::string& player, const Json& body);
  Json RankingPage(const std::string& player, const Json& body);
  Json OwnRank(const std::string& player, const Json& body);

  Json Merge(const std::string& player, const std::string& owner, const Json& body);
  const Ranking& RankingOf(const Json& body) const;
  Json Places(const std::string& ranking, int64_t limit, int64_t offset);
  void SendMail(const std::vector<std::string>& players, MailKind kind, const std::string& title,
                const std::vector<MailItem>& items);
  void EndSeasons();

  std::timed_mutex turn_;  // one request at a time
  std::map<std::string, int64_t> settings_;
  std::unordered_map<std::string, Token> tokens_;
  Utc newest_id_;
  Utc next_season_;  // when the first of the running seasons ends
};

const std::map<std::string_view, Backend::Service::Operation> Backend::Service::kOperations = {
    {"serverStatus", {&Service::ServerStatus, Needs::Nothing}},
    {"latestVersion", {&Service::LatestVersion, Needs::Nothing}},
    {"signIn", {&Service::SignIn, Needs::OpenService}},
    {"serverTime", {&Service::ServerTime}},
    {"checkToken", {&Service::CheckToken}},
    {"refreshToken", {&Service::RefreshToken}},
    {"setNickname", {&Service::SetNickname}},
    {"findPlayer", {&Service::FindPlayer}},
    {"setPush", {&Service::SetPush}},
    {"readOwnRows", {&Service::ReadOwnRows}},
    {"readPlayer", {&Service::ReadPlayer}},
    {"insert", {&Service::Insert}},
    {"update", {&Service::Update}},
    {"delete", {&Service::Delete}},
    {"transaction", {&Service::Transaction}},
    {"chartList", {&Service::ChartList}},
    {"chartRows", {&Service::ChartRows}},
    {"log", {&Service::Log}},
    {"mailList", {&Service::MailList}},
    {"receiveMail", {&Service::ReceiveMail}},
    {"postScore", {&Service::PostScore}},
    {"rankingPage", {&Service::RankingPage}},
    {"ownRank", {&Service::OwnRank}},
};

Backend::Service::Service(Options given) : options(std::move(given)), database(options.path, kSchema) {
  Change change(database);
  StoreCharts();
  database.Run("DELETE FROM game_logs WHERE in_date < $1", ToText(Now() - options.log_life));
  for (auto row = database.Run("SELECT name, value FROM settings"); row; row.Next()) {
    settings_[row.Text(0)] = row.Number(1);
  }
  newest_id_ = FromText(database
                            .Run("SELECT max(newest) FROM (SELECT max(in_date) AS newest FROM players UNION ALL "
                                 "SELECT max(in_date) FROM player_rows UNION ALL "
                                 "SELECT max(in_date) FROM mail UNION ALL "
                                 "SELECT max(in_date) FROM game_logs) AS ids")
                            .Text(0));
  change.Keep();
}

Utc Backend::Service::Now() const {
  return options.now ? options.now() : std::chrono::floor<std::chrono::milliseconds>(std::chrono::system_clock::now());
}

Answer Backend::Service::Handle(const Request& request, const std::string& token) {
  const std::unique_lock lock(turn_, std::chrono::duration<double>(options.time_out));
  if (!lock) return {408, "RequestTimeout", "the service is busy"};
  try {
    if (Now() >= next_season_) EndSeasons();
    Change change(database);
    Answer answer{.body = Run(request.operation, request.body, token)};
    change.Keep();
    database.TakeOver(kMostNewPages);
    return answer;
  } catch (const Refusal& refusal) {
    return refusal.answer;
  } catch (const Json::exception& error) {
    return {400, "BadParameter", error.what()};
  } catch (const std::exception& error) {
    return {500, "ServerError", error.what()};
  }
}

Json Backend::Service::Run(const std::string& name, const Json& body, const std::string& token) {
  const auto found = kOperations.find(name);
  if (found == kOperations.end()) Refuse(400, "UnknownOperation", "there is no operation " + name);
  const Operation& operation = found->second;
  if (operation.needs != Needs::Nothing) {
    if (settings_["serverStatus"] > 1) Refuse(401, "Maintenance", "maintenance");
    if (settings_["badClientDate"] != 0) Refuse(401, "BadClientDate", "bad client_date");
  }
  return (this->*operation.run)(operation.needs == Needs::Player ? PlayerOf(token) : "", body);
}

const std::string& Backend::Service::PlayerOf(const std::string& token) {
  const auto found = tokens_.find(token);
  if (found == tokens_.end() || found->second.end <= Now()) Refuse(401, kBadToken, "the token is unknown or too old");
  return found->second.player;
}

// Ids are times of creation, and each is later than all before.
std::string Backend::Service::NewId() {
  newest_id_ = std::max(Now(), newest_id_ + std::chrono::milliseconds(1));
  return ToText(newest_id_);
}

void Backend::Service::StoreCharts() {
  std::set<std::string> names;
  for (const Chart& chart : options.charts) {
    const auto place = static_cast<int64_t>(names.size());
    names.insert(chart.name);
    const std::string file_id =
        chart.file_id.empty() ? chart.name + "." + std::to_string(chart.version) : chart.file_id;
    const auto kept = database.Run("SELECT 1 FROM charts WHERE name = $1 AND version = $2", chart.name, chart.version);
    if (kept) {
      database.Run("UPDATE charts SET place = $1, file_id = $2 WHERE name = $3", place, file_id, chart.name);
    } else {
      database.Run("DELETE FROM charts WHERE name = $1", chart.name);
      database.Run("INSERT INTO charts (name, place, version, file_id, content) VALUES ($1, $2, $3, $4, $5)",
                   chart.name, place, chart.version, file_id, chart.rows().dump());
    }
  }
  std::vector<std::string> old;
  for (auto row = database.Run("SELECT name FROM charts"); row; row.Next()) {
    if (!names.contains(row.Text(0))) old.push_back(row.Text(0));
  }
  for (const std::string& name : old) database.Run("DELETE FROM charts WHERE name = $1", name);
}

void Backend::Service::Set(const std::string& setting, int value) {
  const std::lock_guard lock(turn_);
  database.Run(
      "INSERT INTO settings (name, value) VALUES ($1, $2) "
      "ON CONFLICT (name) DO UPDATE SET value = excluded.value",
      setting, value);
  settings_[setting] = value;
}

Json Backend::Service::Logs(const std::string& title) {
  const std::lock_guard lock(turn_);
  Json logs = Json::array();
  for (auto row =
           database.Run("SELECT player, in_date, content FROM game_logs WHERE title = $1 ORDER BY in_date", title);
       row; row.Next()) {
    logs.push_back({{"player", row.Text(0)}, {"inDate", row.Text(1)}, {"content", Json::parse(row.Text(2))}});
  }
  return logs;
}

// --- Account and state ---

Json Backend::Service::ServerStatus(const std::string&, const Json&) {
  return {{"serverStatus", settings_["serverStatus"]}};
}

Json Backend::Service::LatestVersion(const std::string&, const Json&) { return {{"version", options.latest_version}}; }

Json Backend::Service::ServerTime(const std::string&, const Json&) { return {{"utcTime", ToText(Now())}}; }

// A new token for the player, with what his device should know.
Json Backend::Service::Welcome(const std::string& player) {
  std::erase_if(tokens_, [now = Now()](const auto& token) { return token.second.end <= now; });
  const std::string token = RandomText();
  tokens_[token] = {player, Now() + options.token_life};
  const auto row = database.Run("SELECT nickname FROM players WHERE in_date = $1", player);
  return {{"token", token}, {"inDate", player}, {"nickname", row.Text(0)}};
}

Json Backend::Service::SignIn(const std::string&, const Json& body) {
  const std::string account = body.at("id");
  const std::string hash = HashOf(body.at("secret"));
  if (const auto row = database.Run("SELECT in_date, secret_hash FROM players WHERE account = $1", account); row) {
    if (!SameSecret(row.Text(1), hash)) Refuse(403, "WrongSecret", "the account has another secret");
    return Welcome(row.Text(0));
  }
  const std::string player = NewId();
  database.Run("INSERT INTO players (in_date, account, secret_hash) VALUES ($1, $2, $3)", player, account, hash);
  return Welcome(player);
}

Json Backend::Service::CheckToken(const std::string&, const Json&) { return Json::object(); }

Json Backend::Service::RefreshToken(const std::string& player, const Json&) { return Welcome(player); }

Json Backend::Service::SetNickname(const std::string& player, const Json& body) {
  const std::string nickname = body.at("nickname");
  if (!IsNickname(nickname)) Refuse(400, "BadNickname", "the nickname can't be used");
  if (database.Run("SELECT 1 FROM players WHERE nickname = $1", nickname)) {
    Refuse(409, "DuplicatedNickname", "the nickname is taken");
  }
  database.Run("UPDATE players SET nickname = $1 WHERE in_date = $2", nickname, player);
  return {{"inDate", player}, {"nickname", nickname}};
}

Json Backend::Service::FindPlayer(const std::string&, const Json& body) {
  const std::string nickname = body.at("nickname");
  const auto row = database.Run("SELECT in_date FROM players WHERE nickname = $1", nickname);
  if (!row) Refuse(404, "NotFound", "there is no player " + nickname);
  return {{"nickname", nickname}, {"inDate", row.Text(0)}};
}

Json Backend::Service::SetPush(const std::string& player, const Json& body) {
  database.Run("UPDATE players SET push = $1 WHERE in_date = $2", int64_t{body.at("on").get<bool>()}, player);
  return Json::object();
}

// --- Rows ---

Json Backend::Service::ReadOwnRows(const std::string& player, const Json& body) {
  Json rows = Json::array();
  for (auto row = database.Run("SELECT in_date, updated_at, columns FROM player_rows "
                               "WHERE table_name = $1 AND player = $2 ORDER BY in_date LIMIT $3",
                               body.at("table").get<std::string>(), player, Count(body, "limit"));
       row; row.Next()) {
    rows.push_back(RowOf(row, player));
  }
  return {{"rows", std::move(rows)}};
}

Json Backend::Service::ReadPlayer(const std::string&, const Json& body) {
  const std::string owner = body.at("player");
  Json responses = Json::array();
  for (const Json& table : body.at("tables")) {
    const Json rows = ReadOwnRows(owner, {{"table", table}, {"limit", 1}}).at("rows");
    responses.push_back(rows.empty() ? Json() : rows[0]);
  }
  return {{"Responses", std::move(responses)}};
}

Json Backend::Service::Insert(const std::string& player, const Json& body) {
  const std::string id = NewId();
  database.Run("INSERT INTO player_rows (table_name, player, in_date, updated_at, columns) VALUES ($1, $2, $3, $4, $5)",
               body.at("table").get<std::string>(), player, id, ToText(Now()), Columns(body).dump());
  return {{"inDate", id}};
}

// Writes the columns into the owner's row, as far as the player may, and returns all that it holds then.
Json Backend::Service::Merge(const std::string& player, const std::string& owner, const Json& body) {
  const std::string table = body.at("table");
  const std::string id = body.at("inDate");
  const Json columns = Columns(body);
  const bool own = owner == player;
  const auto counts = [&](const auto& column) {
    return std::ranges::find(kCounters, std::pair<std::string_view, std::string_view>(table, column.key())) !=
           std::end(kCounters);
  };
  const auto items = columns.items();
  if (!own && !std::ranges::all_of(items.begin(), items.end(), counts)) {
    Refuse(403, "Forbidden", "the row belongs to another player");
  }

  const auto row = database.Run(
      "SELECT updated_at, columns FROM player_rows "
      "WHERE table_name = $1 AND player = $2 AND in_date = $3",
      table, owner, id);
  if (!row) Refuse(404, "NotFound", "there is no row " + id + " in " + table);
  Json merged = Json::parse(row.Text(1));
  if (own) {
    merged.update(columns);
  } else {
    for (const auto& [column, value] : items) merged[column] = merged.value(column, int64_t{0}) + 1;
  }
  database.Run(
      "UPDATE player_rows SET updated_at = $1, columns = $2 "
      "WHERE table_name = $3 AND player = $4 AND in_date = $5",
      own ? ToText(Now()) : row.Text(0), merged.dump(), table, owner, id);
  return merged;
}

Json Backend::Service::Update(const std::string& player, const Json& body) {
  Merge(player, body.value("player", player), body);
  return Json::object();
}

Json Backend::Service::Delete(const std::string& player, const Json& body) {
  const std::string id = body.at("inDate");
  database.Run("DELETE FROM player_rows WHERE table_name = $1 AND player = $2 AND in_date = $3",
               body.at("table").get<std::string>(), player, id);
  if (database.Changed() == 0) Refuse(404, "NotFound", "there is no row " + id);
  return Json::object();
}

Json Backend::Service::Transaction(const std::string& player, const Json& body) {
  Json responses = Json::array();
  for (const Json& part : body.at("requests")) {
    const std::string name = part.at("operation");
    const auto found = kOperations.find(name);
    if (found == kOperations.end() || found->second.needs != Needs::Player || name == "transaction") {
      Refuse(400, "BadParameter", name + " can't be part of a transaction");
    }
    responses.push_back((this->*found->second.run)(player, part.at("body")));
  }
  return {{"Responses", std::move(responses)}};
}

// --- Charts and logs ---

Json Backend::Service::ChartList(const std::string&, const Json&) {
  Json rows = Json::array();
  for (auto row = database.Run("SELECT name, file_id FROM charts ORDER BY place"); row; row.Next()) {
    rows.push_back({{"chartName", row.Text(0)}, {"selectedChartFileId", row.Text(1)}});
  }
  return {{"rows", std::move(rows)}};
}

Json Backend::Service::ChartRows(const std::string&, const Json& body) {
  const std::string id = body.at("fileId");
  const auto row = database.Run("SELECT content FROM charts WHERE file_id = $1", id);
  if (!row) Refuse(404, "NotFound", "there is no chart " + id);
  return {{"rows", Json::parse(row.Text(0))}};
}

Json Backend::Service::Log(const std::string& player, const Json& body) {
  database.Run("INSERT INTO game_logs (in_date, player, title, content) VALUES ($1, $2, $3, $4)", NewId(), player,
               body.at("title").get<std::string>(), body.at("content").dump());
  return Json::object();
}

// --- Mail ---

void Backend::Service::SendMail(const std::vector<std::string>& players, MailKind kind, const std::string& title,
                                const std::vector<MailItem>& items) {
  Json list = Json::array();
  for (const MailItem& item : items) list.push_back({{"item", {{"item", item.item}, {"count", item.count}}}});
  for (const std::string& player : players) {
    database.Run(
        "INSERT INTO mail (in_date, player, kind, content, expiration_date, items) "
        "VALUES ($1, $2, $3, $4, $5, $6)",
        NewId(), player, static_cast<int64_t>(kind), title, ToText(Now() + options.mail_life), list.dump());
  }
}

// Without a player it goes to every one there is.
void Backend::Service::SendOperatorMail(std::optional<std::string> player, const std::string& title,
                                        const std::vector<MailItem>& items) {
  const std::lock_guard lock(turn_);
  Change change(database);
  std::vector<std::string> players;
  if (player) {
    players.push_back(*player);
  } else {
    for (auto row = database.Run("SELECT in_date FROM players"); row; row.Next()) players.push_back(row.Text(0));
  }
  SendMail(players, MailKind::Operator, title, items);
  change.Keep();
}

void Backend::Service::TidyUp() {
  const std::lock_guard lock(turn_);
  database.TakeOver(kManyNewPages);
}

Json Backend::Service::MailList(const std::string& player, const Json& body) {
  Json mail = Json::array();
  for (auto row = database.Run("SELECT content, in_date, expiration_date, items FROM mail "
                               "WHERE player = $1 AND kind = $2 AND expiration_date > $3 ORDER BY in_date LIMIT $4",
                               player, body.at("kind").get<int>(), ToText(Now()), Count(body, "limit"));
       row; row.Next()) {
    mail.push_back({{"content", row.Text(0)},
                    {"inDate", row.Text(1)},
                    {"expirationDate", row.Text(2)},
                    {"items", Json::parse(row.Text(3))}});
  }
  return {{"postList", std::move(mail)}};
}

Json Backend::Service::ReceiveMail(const std::string& player, const Json& body) {
  const std::string id = body.at("inDate");
  const auto row = database.Run(
      "SELECT items FROM mail "
      "WHERE player = $1 AND kind = $2 AND in_date = $3 AND expiration_date > $4",
      player, body.at("kind").get<int>(), id, ToText(Now()));
  if (!row) Refuse(404, "NotFound", "there is no mail " + id);
  Json items = Json::parse(row.Text(0));
  database.Run("DELETE FROM mail WHERE in_date = $1", id);
  return {{"items", std::move(items)}};
}

// --- Rankings ---

const Ranking& Backend::Service::RankingOf(const Json& body) const {
  const std::string id = body.at("ranking");
  const auto found = std::ranges::find(options.rankings, id, &Ranking::id);
  if (found == options.rankings.end()) Refuse(404, "NotFound", "there is no ranking " + id);
  return *found;
}

Json Backend::Service::PostScore(const std::string& player, const Json& body) {
  const Ranking& ranking = RankingOf(body);
  const int64_t score = WholeNumber(body.at("columns").at(ranking.score));
  const Json row = Merge(player, player, body);
  Json extra = Json::object();
  for (const std::string& column : ranking.extra) {
    if (row.contains(column)) extra[column] = row[column];
  }
  database.Run(
      "INSERT INTO scores (ranking, player, score, reached_at, columns) VALUES ($1, $2, $3, $4, $5) "
      "ON CONFLICT (ranking, player) DO UPDATE SET score = excluded.score, columns = excluded.columns, "
      "reached_at = CASE WHEN scores.score = excluded.score THEN scores.reached_at "
      "ELSE excluded.reached_at END",
      ranking.id, player, score, ToText(Now()), extra.dump());
  return Json::object();
}

Json Backend::Service::Places(const std::string& ranking, int64_t limit, int64_t offset) {
  Json places = Json::array();
  for (auto row = database.Run("SELECT nickname, score, player, columns FROM scores "
                               "JOIN players ON players.in_date = scores.player WHERE ranking = $1 "
                               "ORDER BY score DESC, reached_at, player LIMIT $2 OFFSET $3",
                               ranking, limit, offset);
       row; row.Next()) {
    Json place = Json::parse(row.Text(3));
    place["nickname"] = row.Text(0);
    place["score"] = row.Number(1);
    place["rank"] = ++offset;
    place["gamerInDate"] = row.Text(2);
    places.push_back(std::move(place));
  }
  return {{"rows", std::move(places)}};
}

Json Backend::Service::RankingPage(const std::string&, const Json& body) {
  return Places(RankingOf(body).id, Count(body, "limit"), Count(body, "offset"));
}

Json Backend::Service::OwnRank(const std::string& player, const Json& body) {
  const std::string& ranking = RankingOf(body).id;
  if (!database.Run("SELECT 1 FROM scores WHERE ranking = $1 AND player = $2", ranking, player)) {
    Refuse(404, "NotFound", "the player has no score");
  }
  const int64_t above = database
                            .Run(
                                "SELECT count(*) FROM scores AS other JOIN scores AS own "
                                "ON own.ranking = other.ranking WHERE own.ranking = $1 AND own.player = $2 AND "
                                "(-other.score, other.reached_at, other.player) < "
                                "(-own.score, own.reached_at, own.player)",
                                ranking, player)
                            .Number(0);
  const int64_t first = std::max<int64_t>(0, above - Count(body, "gap"));
  return Places(ranking, above + Count(body, "gap") + 1 - first, first);
}

// Sends the rewards of the seasons that are over, and begins the next ones.
void Backend::Service::EndSeasons() {
  Change change(database);
  const Utc now = Now();
  Utc next = Utc::max();
  for (const Ranking& ranking : options.rankings) {
    if (ranking.season == Season::Endless) continue;
    const auto row = database.Run("SELECT end_at FROM seasons WHERE ranking = $1", ranking.id);
    Utc end = row ? FromText(row.Text(0)) : EndOf(ranking.season, now);
    if (end <= now) {
      const int places = ranking.rewards.empty() ? 0 : ranking.rewards.back().last_rank;
      for (const Json& place : Places(ranking.id, places, 0)["rows"]) {
        const auto reward =
            std::ranges::lower_bound(ranking.rewards, place["rank"].get<int>(), {}, &Ranking::Reward::last_rank);
        SendMail({place["gamerInDate"]}, MailKind::Ranking, ranking.mail, {reward->item});
      }
      database.Run("DELETE FROM scores WHERE ranking = $1", ranking.id);
      end = EndOf(ranking.season, now);
    }
    database.Run(
        "INSERT INTO seasons (ranking, end_at) VALUES ($1, $2) "
        "ON CONFLICT (ranking) DO UPDATE SET end_at = excluded.end_at",
        ranking.id, ToText(end));
    next = std::min(next, end);
  }
  change.Keep();
  next_season_ = next;
}

Backend::Backend(Options options) : service_(std::make_unique<Service>(std::move(options))) {}
Backend::~Backend() = default;

const std::string& Backend::Notice() const { return service_->database.Notice(); }
Utc Backend::Now() const { return service_->Now(); }
double Backend::TimeOut() const { return service_->options.time_out; }
Answer Backend::Handle(const Request& request, const std::string& token) { return service_->Handle(request, token); }
void Backend::TidyUp() { service_->TidyUp(); }
void Backend::Set(const std::string& setting, int value) { service_->Set(setting, value); }
void Backend::SendMail(const std::string& player, const std::string& title, const std::vector<MailItem>& items) {
  service_->SendOperatorMail({player}, title, items);
}
void Backend::SendMailToAll(const std::string& title, const std::vector<MailItem>& items) {
  service_->SendOperatorMail(std::nullopt, title, items);
}
Json Backend::Logs(const std::string& title) { return service_->Logs(title); }

}  // namespace backend
