#pragma once
#include "engine/base/enum_name.h"
#include "engine/base/texts.h"
#include "shell/text_tables.h"

// Texts of one table in the selected language, with their places filled; empty where there is none. It is called, and
// so named, like a function:
//
//   static constexpr TextsOf Say{LocalTableType::타로스타};  // a member, of a table that one class alone uses
//   constexpr TextsOf Say{LocalTableType::랭킹};             // a folder's only other table
//   inline constexpr TextsOf StatueText{"조각상"};           // one that several files share, in their header
//   level->Set(Say("레벨", 12));
//   title->Set(TextsOf{entry.popup}("제목"));            // a single text
template <typename Table>  // a `LocalTableType`, or a table's name
struct TextsOf {
  Table table;

  // Without arguments the text keeps its places, for who fills them later.
  std::string operator()(std::string_view key) const { return Find(key); }
  template <typename... A>
  std::string operator()(std::string_view key, const A&... arguments) const {
    return engine::Format(Find(key), arguments...);
  }
  std::string operator()(std::string_view key, const std::vector<engine::Argument>& arguments) const {
    return engine::FormatWith(Find(key), arguments);
  }

 private:
  const std::string& Find(std::string_view key) const {
    if constexpr (std::is_enum_v<Table>) {
      return engine::Texts::Get().Find(engine::EnumName(table), key);
    } else {
      return engine::Texts::Get().Find(table, key);
    }
  }
};
