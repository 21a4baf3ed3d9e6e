#include <sqlite3.h>

#include "backend/database.h"

namespace backend {
namespace {

using Kind = DatabaseError::Kind;

constexpr int kOurs = 0x57424C44;  // marks the files of this service
constexpr int kLayout = 4;         // since which every subject has a version of its own

// What the files of the first three layouts hold, as versions of the subjects.
constexpr const char* kOlderLayouts[] = {
    R"(
INSERT INTO versions VALUES ('settings', 1), ('accounts', 1), ('rows', 1), ('charts', 1), ('logs', 1);
UPDATE numbers SET newest = coalesce((SELECT unixepoch(max(id)) * 1000 + 999 FROM (
  SELECT in_date AS id FROM players UNION SELECT in_date FROM player_rows UNION SELECT max(in_date) FROM game_logs)), 0);
)",
    R"(
INSERT INTO versions VALUES ('mail', 1), ('rankings', 1);
UPDATE numbers SET newest = max(newest, coalesce((SELECT unixepoch(max(in_date)) * 1000 + 999 FROM mail), 0));
)",
    "UPDATE versions SET version = 2 WHERE subject = 'accounts'",
};

// New pages are taken over between requests; only without a pause, a request has to do it.
constexpr int kManyNewPages = 1000;
constexpr int kMostNewPages = 10000;
constexpr int kWaitForOthers = 5000;  // milliseconds

struct Damaged : DatabaseError {
  explicit Damaged(const std::string& message) : DatabaseError(Kind::Fault, message) {}
};

class Sqlite final : public Database {
 public:
  Sqlite() = default;
  ~Sqlite() override {
    for (const auto& [sql, statement] : statements_) sqlite3_finalize(statement);
    sqlite3_close(file_);
  }
  Sqlite(const Sqlite&) = delete;

  void Open(const std::filesystem::path& path, bool shared) {
    Check(sqlite3_open_v2(path.c_str(), &file_, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX,
                          nullptr));
    if (shared) {
      sqlite3_busy_timeout(file_, kWaitForOthers);
    } else {
      Script("PRAGMA locking_mode = EXCLUSIVE");
    }
    if (Run("PRAGMA application_id").Number(0) != kOurs && Run("SELECT 1 FROM sqlite_master")) {
      throw Damaged("it belongs to another program");
    }
    Script("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL");
    if (!shared) {
      sqlite3_wal_hook(file_, CountPages, &new_pages_);
      if (const std::string state = Run("PRAGMA quick_check(1)").Text(0); state != "ok") throw Damaged(state);
    }
    Begin(Turn::Chore);
    const int64_t layout = Run("PRAGMA user_version").Number(0);
    if (layout > kLayout) throw DatabaseError(Kind::Fault, "A newer version of the game made " + path.string());
    if (layout < kLayout) {
      Script(
          "CREATE TABLE versions (subject TEXT PRIMARY KEY, version BIGINT NOT NULL);"
          "CREATE TABLE numbers (newest BIGINT NOT NULL); INSERT INTO numbers VALUES (0)");
      for (int older = 0; older < layout; ++older) Script(kOlderLayouts[older]);
      Mark();
      Script("PRAGMA user_version = " + std::to_string(kLayout));
    }
    Commit();
  }

  void Script(const std::string& sql) override { Check(sqlite3_exec(file_, sql.c_str(), nullptr, nullptr, nullptr)); }
  void Begin(Turn) override { Run("BEGIN IMMEDIATE"); }
  void Commit() override {
    Run("COMMIT");
    TakeOver(kMostNewPages);
  }
  // After some errors the file has already gone back by itself.
  void RollBack() noexcept override { sqlite3_exec(file_, "ROLLBACK", nullptr, nullptr, nullptr); }
  int64_t NextNumber(int64_t least) override {
    return Run("UPDATE numbers SET newest = max(newest + 1, $1) RETURNING newest", least).Number(0);
  }
  void TidyUp() override { TakeOver(kManyNewPages); }

 private:
  static int CountPages(void* pages, sqlite3*, const char*, int count) {
    *static_cast<int*>(pages) = count;
    return SQLITE_OK;
  }

  void Check(int result) const {
    const int code = result & 0xFF;
    if (code == SQLITE_OK || code == SQLITE_DONE) return;
    if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB) throw Damaged(sqlite3_errmsg(file_));
    throw DatabaseError(code == SQLITE_BUSY ? Kind::Again : Kind::Fault, sqlite3_errmsg(file_));
  }

  void Mark() { Script("PRAGMA application_id = " + std::to_string(kOurs)); }

  sqlite3_stmt* Prepared(const char* sql) {
    sqlite3_stmt*& statement = statements_[sql];
    if (!statement) {
      // SQLite would number $2 and $1 in the order in which they appear.
      std::string numbered = sql;
      std::ranges::replace(numbered, '$', '?');
      Check(sqlite3_prepare_v3(file_, numbered.c_str(), -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr));
    }
    return statement;
  }

  Query Execute(const char* sql, std::span<const Value> values) override {
    sqlite3_stmt* statement = Prepared(sql);
    const std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_reset)> reset(statement, sqlite3_reset);
    for (int place = 1; const Value& value : values) {
      const auto* text = std::get_if<std::string_view>(&value);
      // A view without data would be bound as NULL.
      Check(text ? sqlite3_bind_text64(statement, place, text->data() ? text->data() : "", text->size(), SQLITE_STATIC,
                                       SQLITE_UTF8)
                 : sqlite3_bind_int64(statement, place, std::get<int64_t>(value)));
      ++place;
    }
    const int64_t before = sqlite3_total_changes64(file_);
    const int columns = sqlite3_column_count(statement);
    Query query{.columns = static_cast<size_t>(columns)};
    int result = SQLITE_OK;
    while ((result = sqlite3_step(statement)) == SQLITE_ROW) {
      for (int column = 0; column < columns; ++column) {
        const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
        query.cells.emplace_back(text ? text : "", sqlite3_column_bytes(statement, column));
      }
    }
    Check(result);
    query.changed = sqlite3_total_changes64(file_) - before;
    return query;
  }

  // New pages first lie in a file beside this one. Takes them over, which waits for the disk, once there are so many;
  // where that fails, they are as safe there until the next time.
  void TakeOver(int pages) {
    if (new_pages_ < pages) return;
    try {
      Script("PRAGMA wal_checkpoint");
      Mark();  // the first change after this waits for the disk once more, so make it here: one that changes nothing
      new_pages_ = 0;
    } catch (const DatabaseError&) {
      // The disk is full, for one.
    }
  }

  sqlite3* file_ = nullptr;
  int new_pages_ = 0;
  std::unordered_map<const char*, sqlite3_stmt*> statements_;
};

std::unique_ptr<Database> Open(const std::filesystem::path& path, bool shared) {
  auto database = std::make_unique<Sqlite>();
  database->Open(path, shared);
  return database;
}

// Returns the file's new name.
std::string SetAside(const std::string& path) {
  std::string aside;
  int number = 0;
  do {
    aside = path + ".aside-" + std::to_string(++number);
  } while (std::filesystem::exists(aside));
  // What the damaged file had not taken over yet belongs to it, and must not reach the new one.
  for (const char* part : {"", "-wal", "-shm", "-journal"}) {
    if (std::filesystem::exists(path + part)) std::filesystem::rename(path + part, aside + part);
  }
  return aside;
}

}  // namespace

std::unique_ptr<Database> OpenFile(const std::filesystem::path& path, bool shared) {
  if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path());
  if (shared) return Open(path, true);
  try {
    return Open(path, false);
  } catch (const Damaged& error) {
    const std::string aside = SetAside(path);
    std::unique_ptr<Database> database = Open(path, false);
    database->notice = "The game's data could not be read (" + std::string(error.what()) + "). It was kept as " +
                       aside + ", and the game starts with new data.";
    return database;
  } catch (const DatabaseError& error) {
    if (error.kind != Kind::Again) throw;
    throw DatabaseError(Kind::Unavailable, "The game is already running: it uses " + path.string());
  }
}

}  // namespace backend
