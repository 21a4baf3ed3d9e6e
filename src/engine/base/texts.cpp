/*
 * Loads a folder of JSON files once, each as a table of keys with a text per language, and looks
 * texts up in the selected language. Lookups don't throw for an unknown table or key but give an
 * empty result.
 */
#include "engine/base/texts.h"

#include "engine/base/device.h"
#include "engine/base/log.h"

namespace engine {

Texts& Texts::Get() {
  static Texts texts(device::Assets() / "texts");
  return texts;
}

Texts::Texts(const std::filesystem::path& folder) {
  // With an error code, a folder that can't be opened gives no entries instead of an exception.
  std::error_code missing;
  for (const auto& entry : std::filesystem::directory_iterator(folder, missing)) {
    if (entry.path().extension() != ".json") continue;
    const std::string name = entry.path().stem().string();
    try {
      Table table;
      for (const auto& [key, texts] : Json::parse(std::ifstream(entry.path())).items()) {
        table.keys.push_back(key);
        table.rows[key] = texts.get<Pair>();
      }
      // Stored only once the whole file has been read, so a broken one leaves no half-filled table
      // and the others still load.
      tables_[name] = std::move(table);
    } catch (const std::exception& error) {
      LogError("text table " + name + ": " + error.what());
    }
  }
  for (const auto& [name, table] : tables_) names_.push_back(name);
}

void Texts::InBoth(const std::function<void()>& act) {
  struct Selection {
    // Restoring in a destructor brings the earlier language back even if `act` throws.
    ~Selection() { texts.Select(selected); }
    Texts& texts;
    const Language selected = texts.Selected();
  } const selection{*this};
  for (const auto language : {Language::English, Language::Korean}) {
    Select(language);
    act();
  }
}

const Texts::Pair* Texts::Row(std::string_view table, std::string_view key) const {
  const auto found = tables_.find(table);
  if (found == tables_.end()) return nullptr;
  const auto row = found->second.rows.find(key);
  return row == found->second.rows.end() ? nullptr : &row->second;
}

const std::string& Texts::Find(std::string_view table, std::string_view key) const {
  // Static because a reference to it is returned.
  static const std::string none;
  const Pair* row = Row(table, key);
  // The language's numeric value is the index into the pair, so the enum and the files must keep
  // the same order.
  return row ? (*row)[static_cast<size_t>(language_)] : none;
}

std::vector<std::string> Texts::Keys(std::string_view table) const {
  const auto found = tables_.find(table);
  return found == tables_.end() ? std::vector<std::string>{} : found->second.keys;
}

}  // namespace engine
