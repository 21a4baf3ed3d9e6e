#pragma once
#include "engine/base/format.h"

namespace engine {

// The game's texts: one JSON file a table in assets/texts, {"key": ["한국어", "English"]}.
class Texts {
 public:
  enum class Language { Korean, English };

  static Texts& Get();
  explicit Texts(const std::filesystem::path& folder);

  void Select(Language language) { language_ = language; }
  Language Selected() const { return language_; }
  // Does it once in English and once in Korean, whichever the player has selected.
  void InBoth(const std::function<void()>& act);

  // Empty where the table or the key is missing.
  const std::string& Find(std::string_view table, std::string_view key) const;
  bool Has(std::string_view table, std::string_view key) const { return Row(table, key) != nullptr; }
  // For texts that stand in the code in both languages.
  std::string_view Either(std::string_view korean, std::string_view english) const {
    return language_ == Language::Korean ? korean : english;
  }
  const std::vector<std::string>& Tables() const { return names_; }
  // Every key of a table in the order of its file.
  std::vector<std::string> Keys(std::string_view table) const;

 private:
  using Pair = std::array<std::string, 2>;
  struct Table {
    std::vector<std::string> keys;
    std::map<std::string, Pair, std::less<>> rows;
  };
  const Pair* Row(std::string_view table, std::string_view key) const;

  std::map<std::string, Table, std::less<>> tables_;
  std::vector<std::string> names_;
  Language language_ = Language::Korean;
};

}  // namespace engine
