#include "server/device_copy.h"

#include "backend/session.h"
#include "engine/base/log.h"
#include "server/tables/table.h"

using namespace engine;

static constexpr double kClocksDiffer = 60;  // seconds, between servers that share a database

void DeviceCopy::Load(const std::filesystem::path& file) {
  file_ = file;
  taken_.clear();
  is_further_ = false;
  std::ifstream stream(file);
  kept_ = Json::parse(stream, nullptr, false);
  if (!kept_.is_object()) kept_ = Json::object();
}

DeviceCopy::~DeviceCopy() {
  if (writing_.valid()) writing_.wait();
}

void DeviceCopy::Keep(const std::string& nickname, const std::string& hero) {
  Json tables = Json::object();
  for (const auto& [id, at] : taken_) {
    const Table& table = Table::Of(id);
    tables[table.Name()] = {{"taken", at.ToText()}, {"columns", table.Write()}};
  }
  const std::string text = Json{{"nickname", nickname}, {"hero", hero}, {"tables", std::move(tables)}}.dump();
  if (writing_.valid()) writing_.wait();
  writing_ = std::async(std::launch::async, [file = file_, text] {
    try {
      backend::WriteDurably(file, text);
    } catch (const std::exception& error) {
      Log(std::string("the copy of the server's tables can't be kept: ") + error.what());
    }
  });
}

void DeviceCopy::Meet(const Json& hero) {
  const auto level = [](const Json& row) {
    const auto found = row.is_object() ? row.find("swordsmanship_Level") : row.end();
    return found != row.end() && found->is_number() ? found->get<double>() : 0;
  };
  if (hero.is_null() || !kept_.contains("hero") || kept_["hero"] == hero.value("inDate", "")) return;
  const Json own = kept_.value("tables", Json()).value(std::string(kHero), Json()).value("columns", Json());
  is_further_ = level(own) > level(hero);
  if (!is_further_) kept_ = Json::object();
}

const Json* DeviceCopy::Lost(TableName table, const Json& row) const {
  const auto tables = kept_.find("tables");
  if (tables == kept_.end()) return nullptr;
  const auto kept = tables->find(Table::Of(table).Name());
  if (kept == tables->end()) return nullptr;
  if (is_further_) return &kept->at("columns");
  const auto taken = ServerTime::Parse(kept->value("taken", ""));
  const auto updated = row.is_null() ? ServerTime() : ServerTime::Parse(row.value("updatedAt", ""));
  return taken && updated && *taken - *updated > kClocksDiffer ? &kept->at("columns") : nullptr;
}
