// The state of the service, and what the operator sets.
#include "backend/subjects/settings.h"

namespace backend {
namespace {

Json Status(Context& context, const Input&) {
  return {{"serverStatus", Words::Number(context.Setting("serverStatus", "0"))}};
}

Json Version(Context& context, const Input&) {
  return {{"version", context.Setting("latestVersion", context.options.latest_version)}};
}

Json Time(Context& context, const Input&) { return {{"utcTime", ToText(context.now)}}; }

std::string Set(Context& context, Words& words) {
  std::map<std::string_view, Subject::Setting> all;
  for (const auto& [_, subject] : Subjects()) {
    for (const Subject::Setting& setting : subject.settings) all.emplace(setting.name, setting);
  }
  if (words.Empty()) {
    std::string told;
    for (const auto& [name, setting] : all) {
      told.append(name).append("\t").append(context.Setting(name, "(not set)")).append("\t").append(setting.meaning);
      told += '\n';
    }
    return told;
  }
  const std::string name = words.Next();
  if (!all.contains(name)) throw std::invalid_argument("there is no setting " + name);
  const std::string value = all[name].number ? std::to_string(Words::Number(words.Next())) : words.Next();
  context.Run("INSERT INTO settings VALUES ($1, $2) ON CONFLICT (name) DO UPDATE SET value = excluded.value", name,
              value);
  return name + " is " + value + "\n";
}

const SubjectEntry kSettings({
    .name = "settings",
    .schema = {"CREATE TABLE settings (name TEXT PRIMARY KEY, value BIGINT NOT NULL)", R"(
CREATE TABLE numeric_settings AS SELECT * FROM settings;
DROP TABLE settings;
CREATE TABLE settings (name TEXT PRIMARY KEY, value TEXT NOT NULL);
INSERT INTO settings SELECT name, value || '' FROM numeric_settings;
DROP TABLE numeric_settings;
)"},
    .operations = {{"serverStatus", Status, Subject::Needs::Nothing},
                   {"latestVersion", Version, Subject::Needs::Nothing},
                   {"serverTime", Time}},
    .commands = {{"set", {"[NAME VALUE]"}, Set}},
    .settings = {{"serverStatus", "0 is open, 2 is maintenance"},
                 {"badClientDate", "1 refuses everyone"},
                 {.name = "latestVersion", .meaning = "older games are asked to update", .number = false},
                 {"practiceReceipts", "1 lets players buy from the practice store, which takes no money"}},
});

}  // namespace

std::string Context::Setting(std::string_view name, std::string_view otherwise) {
  const Query row = Run("SELECT value FROM settings WHERE name = $1", name);
  return row ? row.Text(0) : std::string(otherwise);
}

bool TakesPracticeReceipts(Context& context) {
  return context.Setting("practiceReceipts", context.options.shared ? "0" : "1") != "0";
}

}  // namespace backend
