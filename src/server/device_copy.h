#pragma once
#include <future>

#include "engine/objects/time.h"
#include "server/tables/table_name.h"

namespace backend {
class Session;
}

// The player's tables as this device had them last, and when his server took each. What a server has lost since, by a
// backup that was restored or a new disk, it gets from here.
class DeviceCopy {
 public:
  void Load(const std::filesystem::path& file);
  ~DeviceCopy();
  // The records of all tables that the server has taken. They are written in the background.
  void Keep(const std::string& nickname, const std::string& hero);

  // The table whose row names the hero.
  static constexpr TableName kHero = "PlayerInfo";
  // Is told that row, null without one, before all others. After a loss, a player may have begun anew before his server
  // had a backup restored: then the hero who has earned more stays. Throws where the server's can't be read.
  void Meet(const Json& hero, backend::Session& session);
  // The columns of a table whose row, null without one, is older than what the server had taken; else none.
  const Json* Lost(TableName table, const Json& row) const;
  bool IsOlder(TableName table, const Json& row) const;              // than what the server has taken since the load
  std::optional<engine::ServerTime> TakenAt(TableName table) const;  // by this player's time; none where it isn't known
  void Forget();                                                     // it is another hero's
  std::string Nickname() const { return kept_.value("nickname", ""); }

  void Taken(TableName table, engine::ServerTime at) { taken_[table] = at; }

 private:
  const Json* Kept(TableName table) const;  // {"taken", "columns"}, or none

  std::filesystem::path file_;
  Json kept_ = Json::object();
  std::set<std::string> heroes_;  // by whose ids the server has known this hero, who gets another by being given back
  std::map<TableName, engine::ServerTime> taken_;
  bool is_further_ = false;  // than another hero, whom the server has
  std::future<void> writing_;
};
