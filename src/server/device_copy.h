#pragma once
#include "engine/objects/time.h"
#include "server/tables/table_name.h"

// The player's tables as this device had them last, and when his server took each. What a server has lost since, by a
// backup that was restored or a new disk, it gets from here.
class DeviceCopy {
 public:
  void Load(const std::filesystem::path& file);
  void Keep(const std::string& nickname) const;  // the records of all tables that the server has taken

  // The columns of a table whose row, null without one, is older than what the server had taken; else none.
  const Json* Lost(TableName table, const Json& row) const;
  std::string Nickname() const { return kept_.value("nickname", ""); }

  void Taken(TableName table, engine::ServerTime at) { taken_[table] = at; }

 private:
  std::filesystem::path file_;
  Json kept_ = Json::object();
  std::map<TableName, engine::ServerTime> taken_;
};
