#include "backend/recovery.h"

#include "backend/json_text.h"
#include "backend/secrets.h"
#include "backend/subjects/rows.h"

namespace fs = std::filesystem;

static fs::path CopyPath(const fs::path& path) { return path.string() + ".copy"; }

namespace backend {

static std::optional<SaveShown> LookAt(const fs::path& path) try {
  if (!fs::exists(path)) return std::nullopt;
  const std::unique_ptr<Database> save = OpenToRead(path);
  const Query last = save->Run(
      "SELECT nickname, updated_at, player FROM player_rows JOIN players ON players.in_date = player "
      "ORDER BY updated_at DESC LIMIT 1");
  SaveShown shown{.nickname = last.Text(0), .rows = Json::object(), .changed = FromText(last.Text(1))};
  for (auto row = save->Run("SELECT table_name, columns FROM player_rows WHERE player = $1", last.Text(2)); row;
       row.Next()) {
    Json columns = ReadJson(row.Text(1)).value_or(Json());
    if (!columns.is_object()) return std::nullopt;
    shown.rows[row.Text(0)] = std::move(columns);
  }
  return shown;
} catch (const std::exception&) {
  return std::nullopt;  // it is damaged, or nobody has played it
}

std::optional<Replaced> FindReplaced(const fs::path& path) {
  if (!fs::exists(PlayedPath(path))) return std::nullopt;
  return Replaced{LookAt(PlayedPath(path)), LookAt(path), !fs::exists(path)};
}

void ChooseSave(const fs::path& path, bool played) {
  const fs::path aside = NextAside(path);
  if (played) {
    if (fs::exists(path)) MoveWhole(path, aside);
    fs::rename(PlayedPath(path), path);
  } else {
    // With its copy, from which the other one must not be mended.
    if (fs::exists(CopyPath(path))) fs::rename(CopyPath(path), CopyPath(aside));
    fs::rename(PlayedPath(path), aside);
  }
}

}  // namespace backend

namespace backend::recovery {
namespace {

// What is made again or missed by nobody, and is nearly all of the file.
constexpr std::string_view kNotCopied[] = {"charts", "game_logs", "tokens"};

// The copy and its date; it is false where none can be read.
struct Copy {
  explicit Copy(const Context& context) {
    try {
      file = OpenToRescue(CopyPath(context.options.path));
      if (file) made = FromText(file->Run("SELECT made_at FROM copy").Text(0));
    } catch (const std::exception&) {
      file.reset();
    }
  }
  explicit operator bool() const { return file != nullptr; }

  std::unique_ptr<Database> file;
  Utc made;
};

std::map<std::string, int64_t> RowsByTable(Context& context) {
  std::map<std::string, int64_t> rows;
  for (auto row = context.Run("SELECT table_name, count(*) FROM player_rows GROUP BY table_name"); row; row.Next()) {
    rows[row.Text(0)] = row.Number(1);
  }
  return rows;
}

// Returns the names of what the copy had to add, which for the players' rows are those of their own tables.
std::vector<std::string> FillUp(Context& context, const Copy& copy, const std::string& table) {
  const auto before = RowsByTable(context);
  if (Pour(*copy.file, context.database, table).rows == 0) return {};
  if (table != "player_rows") return {table};
  std::vector<std::string> names;
  for (const auto& [name, rows] : RowsByTable(context)) {
    if (!before.contains(name) || before.at(name) < rows) names.push_back(name);
  }
  return names;
}

}  // namespace

void KeepCopy(Context& context) {
  WriteCopy(context.database, CopyPath(context.options.path), kNotCopied,
            "CREATE TABLE copy AS SELECT '" + ToText(context.now) + "' AS made_at");
}

std::optional<Recovery> Refill(Context& context) {
  const std::unique_ptr<Database> damaged = OpenToRescue(RescuePath(context.options.path));
  const Copy copy(context);
  if (!damaged && !copy) return std::nullopt;
  Recovery recovery{.aside = damaged ? LatestAside(context.options.path) : fs::path(), .copied = copy.made};
  for (const std::string& table : context.Run("SELECT name FROM sqlite_master WHERE type = 'table'").cells) {
    if (table == "charts") continue;
    // A table that is whole gets nothing from the copy, or mail that was received since would be back.
    if (damaged && Pour(*damaged, context.database, table).whole) continue;
    if (std::ranges::count(kNotCopied, table) > 0) continue;
    if (!copy) {
      recovery.lost = true;
    } else if (const auto names = FillUp(context, copy, table); table != "numbers" && table != "versions") {
      recovery.taken.insert(recovery.taken.end(), names.begin(), names.end());
    }
  }
  context.Run("DELETE FROM numbers WHERE rowid <> (SELECT rowid FROM numbers ORDER BY newest DESC LIMIT 1)");
  return recovery;
}

Json KeptRow(Context& context, const std::string& table) try {
  const Copy copy(context);
  if (!copy) return {};
  Context then{*copy.file, context.options, copy.made};
  return FirstRow(then, context.player, table);
} catch (const DatabaseError&) {
  return {};
} catch (const Answer&) {
  return {};
}

void RestoreRows(Context& context, const std::string& table, bool many, Recovery& recovery) {
  if (recovery.aside.empty()) {
    recovery.aside = NextAside(context.options.path);
    WriteCopy(context.database, recovery.aside, kNotCopied);
  }
  const Query dropped = context.Run(
      "DELETE FROM player_rows WHERE table_name = $1 AND player = $2 AND NOT ($3 AND json_valid(columns)) "
      "RETURNING in_date",
      table, context.player, int64_t{many});
  const Copy copy(context);
  Query kept;
  if (copy) {
    kept = copy.file->Run("SELECT in_date, updated_at, columns FROM player_rows WHERE table_name = $1 AND player = $2",
                          table, context.player);
  }
  int64_t restored = 0;
  for (; kept; kept.Next()) {
    if (many && std::ranges::count(dropped.cells, kept.Text(0)) == 0) continue;
    context.Run("INSERT INTO player_rows VALUES ($1, $2, $3, $4, $5, 0)", table, context.player, kept.Text(0),
                kept.Text(1), kept.Text(2));
    ++restored;
  }
  if (restored < dropped.changed) recovery.lost = true;
  if (restored == 0) return;
  recovery.taken.push_back(table);
  recovery.copied = copy.made;
}

void TakeBack(Context& context, const Account& account) {
  context.Run(
      "UPDATE players SET account = $1, secret_hash = $2 WHERE (account <> $1 OR secret_hash <> $2) AND in_date = ("
      "SELECT in_date FROM players ORDER BY account = $1 DESC, secret_hash = $2 DESC, "
      "(SELECT max(updated_at) FROM player_rows WHERE player = players.in_date) DESC LIMIT 1)",
      account.id, HashOf(account.secret));
}

}  // namespace backend::recovery
