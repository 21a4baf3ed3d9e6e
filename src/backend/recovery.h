#pragma once
#include "backend/session.h"

namespace backend {

struct Context;

// The code of an answer for which stored data could not be read.
inline constexpr const char* kDamaged = "Damaged";

// What was done about damage in the game's own file.
struct Recovery {
  std::filesystem::path aside;          // where the damaged data lies; empty where the file was gone
  std::vector<std::string> taken = {};  // the tables that came from the copy
  Utc copied = {};                      // when that copy was made
  bool lost = false;                    // something could not be read, and there was no copy
};

// What tells a save from another.
struct SaveShown {
  std::string nickname;  // of who has played it last
  Json rows;             // his, by table
  Utc changed;
};
// What became of a save while it was played: another one took its place, or none. It can go on all the same.
struct Replaced {
  std::optional<SaveShown> played, other;  // as far as they can be read
  bool deleted = false;                    // there is no other one
};
// Nothing where that didn't happen, or the player has chosen since. No game may use the file.
std::optional<Replaced> FindReplaced(const std::filesystem::path& path);
// Lets the one that was played go on, or the other one, or a new game. What doesn't go on is set aside.
void ChooseSave(const std::filesystem::path& path, bool played);

// Keeps the file of the game's own service safe: by a copy beside it, from which comes what can't be read any more.
// All of it runs within a transaction of that service.
namespace recovery {

// Replaces the copy, which is whole at any moment.
void KeepCopy(Context& context);
// Fills a new file with all that can be read of a damaged one before it, and the rest from the copy. Nothing where
// there is neither.
std::optional<Recovery> Refill(Context& context);

// The player's first row of a table as the copy has it, like one that the service gives; null without one.
Json KeptRow(Context& context, const std::string& table);
// Puts the copy's rows in the place of the player's, which are set aside. Where he has `many` in the table, only those
// that are no JSON are replaced, or else dropped.
void RestoreRows(Context& context, const std::string& table, bool many, Recovery& recovery);

// Gives the account the player that it most likely had, where it has none or another secret.
void TakeBack(Context& context, const Account& account);

}  // namespace recovery
}  // namespace backend
