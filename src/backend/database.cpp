#include "backend/database.h"

#include <sqlite3.h>

namespace backend {
namespace {

constexpr int kOurs = 0x57424C44;  // marks the files of this service

void Check(sqlite3* file, int result) {
  if (result != SQLITE_OK) throw DatabaseError(result, sqlite3_errmsg(file));
}

}  // namespace

Query::~Query() {
  sqlite3_reset(statement_);
  sqlite3_clear_bindings(statement_);
}

void Query::Next() {
  const int result = sqlite3_step(statement_);
  if (result != SQLITE_ROW && result != SQLITE_DONE) Check(file_, result);
  has_row_ = result == SQLITE_ROW;
}

std::string Query::Text(int column) const {
  const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement_, column));
  return text ? std::string(text, sqlite3_column_bytes(statement_, column)) : "";
}

int64_t Query::Number(int column) const { return sqlite3_column_int64(statement_, column); }

void Query::Bind(int place, std::string_view text) {
  // A view without data would be bound as NULL.
  Check(file_, sqlite3_bind_text64(statement_, place, text.data() ? text.data() : "", text.size(), SQLITE_TRANSIENT,
                                   SQLITE_UTF8));
}

void Query::Bind(int place, int64_t number) { Check(file_, sqlite3_bind_int64(statement_, place, number)); }

Database::Database(std::filesystem::path path, std::span<const char* const> schema) : path_(std::move(path)) {
  if (path_.has_parent_path()) std::filesystem::create_directories(path_.parent_path());
  try {
    try {
      Open(schema);
    } catch (const DatabaseError& error) {
      const int kind = error.code & 0xFF;
      if (kind == SQLITE_BUSY) throw DatabaseError(kind, "The game is already running: it uses " + path_.string());
      if (kind != SQLITE_CORRUPT && kind != SQLITE_NOTADB) throw;
      Close();
      SetAside(error.what());
      Open(schema);
    }
  } catch (...) {
    Close();
    throw;
  }
}

Database::~Database() { Close(); }

void Database::Open(std::span<const char* const> schema) {
  Check(file_, sqlite3_open_v2(path_.c_str(), &file_, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX,
                               nullptr));
  Execute("PRAGMA locking_mode = EXCLUSIVE");
  const int64_t owner = Run("PRAGMA application_id").Number(0);
  if (owner != kOurs && Run("SELECT count(*) FROM sqlite_master").Number(0) > 0) {
    throw DatabaseError(SQLITE_NOTADB, "it belongs to another program");
  }
  Execute("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL");
  sqlite3_wal_hook(
      file_,
      [](void* pages, sqlite3*, const char*, int count) {
        *static_cast<int*>(pages) = count;
        return SQLITE_OK;
      },
      &new_pages_);
  if (const std::string state = Run("PRAGMA quick_check(1)").Text(0); state != "ok") {
    throw DatabaseError(SQLITE_CORRUPT, state);
  }

  const auto version = static_cast<size_t>(Run("PRAGMA user_version").Number(0));
  if (version > schema.size()) {
    throw DatabaseError(SQLITE_MISMATCH, "A newer version of the game made " + path_.string());
  }
  if (version == schema.size()) return;
  Change change(*this);
  for (const char* script : schema.subspan(version)) Execute(script);
  Execute("PRAGMA application_id = " + std::to_string(kOurs) +
          "; PRAGMA user_version = " + std::to_string(schema.size()));
  change.Keep();
}

void Database::Close() {
  for (const auto& [sql, statement] : statements_) sqlite3_finalize(statement);
  statements_.clear();
  sqlite3_close(file_);
  file_ = nullptr;
}

void Database::SetAside(const std::string& reason) {
  std::filesystem::path aside;
  int number = 0;
  do {
    aside = path_.string() + ".aside-" + std::to_string(++number);
  } while (std::filesystem::exists(aside));
  std::filesystem::rename(path_, aside);
  // What the damaged file had not taken over yet belongs to it, and must not reach the new one.
  for (const char* part : {"-wal", "-shm", "-journal"}) {
    if (std::filesystem::exists(path_.string() + part)) {
      std::filesystem::rename(path_.string() + part, aside.string() + part);
    }
  }
  notice_ = "The game's data could not be read (" + reason + "). It was kept as " + aside.string() +
            ", and the game starts with new data.";
}

void Database::Execute(const std::string& sql) {
  Check(file_, sqlite3_exec(file_, sql.c_str(), nullptr, nullptr, nullptr));
}

sqlite3_stmt* Database::Prepared(const char* sql) {
  sqlite3_stmt*& statement = statements_[sql];
  if (!statement) Check(file_, sqlite3_prepare_v3(file_, sql, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr));
  return statement;
}

int Database::Changed() const { return sqlite3_changes(file_); }

void Database::TakeOver(int pages) {
  if (new_pages_ < pages) return;
  try {
    Execute("PRAGMA wal_checkpoint");
    // The first change after this waits for the disk once more, so make it here: one that changes nothing.
    Execute("PRAGMA application_id = " + std::to_string(kOurs));
    new_pages_ = 0;
  } catch (const DatabaseError&) {
    // The disk is full, for one.
  }
}

Change::Change(Database& database) : database_(database) { database_.Run("BEGIN"); }

Change::~Change() {
  if (!open_) return;
  try {
    database_.Run("ROLLBACK");
  } catch (const DatabaseError&) {
    // After some errors the file has already gone back by itself.
  }
}

void Change::Keep() {
  database_.Run("COMMIT");
  open_ = false;
}

}  // namespace backend
