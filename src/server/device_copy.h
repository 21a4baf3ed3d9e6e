#pragma once
#include <future>

#include "engine/objects/time.h"
#include "server/tables/table_name.h"

// The player's tables as this device had them last, and when his server took each. What a server has lost since, by a
// backup that was restored or a new disk, it gets from here.
class DeviceCopy {
 public:
  void Load(const std::filesystem::path& file);
  ~DeviceCopy();
  // The records of all tables that the server has taken. They are written in the background.
  void Keep(const std::string& nickname, const std::string& hero);

  // The table whose row names the hero and says how far he has come.
  static constexpr TableName kHero = "PlayerInfo";
  // Is told that row, null without one, before all others. After a loss, a player may have begun anew before his server
  // had a backup restored: then the hero who has come further stays.
  void Meet(const Json& hero);
  // The columns of a table whose row, null without one, is older than what the server had taken; else none.
  const Json* Lost(TableName table, const Json& row) const;
  std::string Nickname() const { return kept_.value("nickname", ""); }

  void Taken(TableName table, engine::ServerTime at) { taken_[table] = at; }

 private:
  std::filesystem::path file_;
  Json kept_ = Json::object();
  std::map<TableName, engine::ServerTime> taken_;
  bool is_further_ = false;  // than another hero, whom the server has
  std::future<void> writing_;
};
