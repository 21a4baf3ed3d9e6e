#include "server/device_copy.h"

#include "backend/session.h"
#include "engine/base/log.h"
#include "server/tables/table.h"

using namespace engine;

static constexpr double kClocksDiffer = 60;  // seconds, between servers that share a database

void DeviceCopy::Load(const std::filesystem::path& file) {
  file_ = file;
  taken_.clear();
  std::ifstream stream(file);
  kept_ = Json::parse(stream, nullptr, false);
  if (!kept_.is_object()) kept_ = Json::object();
}

void DeviceCopy::Keep(const std::string& nickname) const {
  Json tables = Json::object();
  for (const auto& [id, at] : taken_) {
    const Table& table = Table::Of(id);
    tables[table.Name()] = {{"taken", at.ToText()}, {"columns", table.Write()}};
  }
  try {
    backend::WriteDurably(file_, Json{{"nickname", nickname}, {"tables", std::move(tables)}}.dump());
  } catch (const std::exception& error) {
    LogError(std::string("the copy of the server's tables can't be kept: ") + error.what());
  }
}

const Json* DeviceCopy::Lost(TableName table, const Json& row) const {
  const auto tables = kept_.find("tables");
  if (tables == kept_.end()) return nullptr;
  const auto kept = tables->find(Table::Of(table).Name());
  if (kept == tables->end()) return nullptr;
  const auto taken = ServerTime::Parse(kept->value("taken", ""));
  const auto updated = row.is_null() ? ServerTime() : ServerTime::Parse(row.value("updatedAt", ""));
  return taken && updated && *taken - *updated > kClocksDiffer ? &kept->at("columns") : nullptr;
}
