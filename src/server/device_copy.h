#pragma once
#include <future>

#include "engine/objects/time.h"
#include "server/tables/table_name.h"

// The player's tables as this device had them last, and when his server took each. What a server has lost since, by a
// backup that was restored or a new disk, it gets from here.
class DeviceCopy {
 public:
  ~DeviceCopy();
  void Load();  // that of the server on which he is about to play
  // Keeps the records of all tables that the server has taken, unless there is a copy that is younger than so many
  // seconds. They are written in the background.
  void Keep(double age = 0);

  // The table whose row names the hero.
  static constexpr TableName kHero = "PlayerInfo";
  // Is told that row, null without one, before all others. After a loss, a player may have begun anew before his server
  // had a backup restored: then the hero who has earned more stays. Throws where the server's can't be read.
  void Meet(const Json& hero);
  // The columns of a table whose row, null without one, is older than what the server had taken; else none.
  const Json* Lost(TableName table, const Json& row) const;
  bool IsOlder(TableName table, const Json& row) const;              // than what the server has taken since the load
  std::optional<engine::ServerTime> TakenAt(TableName table) const;  // by this player's time; none where it isn't known
  void Forget();                                                     // it is another hero's
  bool gave_back = false;  // to the server what it had lost, of which the player is told once
  std::string Nickname() const { return kept_.value("nickname", ""); }

  void IsHero(const std::string& id) { hero_ = id; }  // by that the server knows him now
  void Taken(TableName table, const Json& answer);    // or the row, as both tell when that was
  // What was done since the last save is only here, so this device's rows are newer than any backup's.
  void IsNewest();

 private:
  const Json* Kept(TableName table) const;  // {"taken", "columns"}, or none

  std::filesystem::path file_;
  Json kept_ = Json::object();
  std::string hero_;
  std::set<std::string> heroes_;  // by whose ids the server has known this hero, who gets another by being given back
  std::map<TableName, engine::ServerTime> taken_;
  bool is_further_ = false;                                    // than another hero, whom the server has
  double kept_at_ = -std::numeric_limits<double>::infinity();  // by the clock
  std::future<void> writing_;
};
