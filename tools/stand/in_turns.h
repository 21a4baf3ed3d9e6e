#pragma once
#include "prelude.h"

// What files register of themselves, in an order that doesn't depend on the linker: by turn, then by the file's name,
// then as they stand there.
template <typename Turn, typename Entry>
class InTurns {
 public:
  InTurns(Turn turn, Entry entry, std::source_location where = std::source_location::current()) {
    Entries().emplace(Place{turn, std::filesystem::path(where.file_name()).filename().string()}, std::move(entry));
  }
  static auto All() { return std::views::values(Entries()); }

 private:
  using Place = std::pair<Turn, std::string>;
  static std::multimap<Place, Entry>& Entries() {
    static std::multimap<Place, Entry> entries;
    return entries;
  }
};
