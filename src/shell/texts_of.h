#pragma once
#include "engine/base/enum_name.h"
#include "engine/base/texts.h"
#include "shell/text_tables.h"

// A text in the selected language, with its places filled.
template <typename... A>
std::string TableText(std::string_view table, std::string_view key, const A&... arguments) {
  return engine::Format(engine::Texts::Get().Find(table, key), arguments...);
}

// The same for a file that takes many texts of one table. It is called, and so named, like a function:
//
//   constexpr TextsOf Say{LocalTableType::펫팝업};
//   level->Set(Say("레벨", 12));
template <typename Table>  // a `LocalTableType`, or a table's name
struct TextsOf {
  Table table;

  template <typename... A>
  std::string operator()(std::string_view key, const A&... arguments) const {
    if constexpr (std::is_enum_v<Table>) {
      return TableText(engine::EnumName(table), key, arguments...);
    } else {
      return TableText(table, key, arguments...);
    }
  }
};
