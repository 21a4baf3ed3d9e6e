#pragma once
#include "engine/base/geometry.h"

// A link of the relic menu. Each opens when the one before it is complete.
struct RelicEntry {
  static constexpr size_t kInRelicHub = 14;  // the first ones; the others stand in the outer hub
  struct Progress {
    int done, total;
  };

  const char* popup;  // and its table of texts
  const char* picture;
  engine::Color color;
  Progress (*progress)();
  int mori_level = 0;  // what it needs besides

  static std::span<const RelicEntry> All();
  static const RelicEntry& Of(std::string_view popup);
  static const RelicEntry& Newest();  // of those that are open

  bool IsComplete() const;
  std::string Lock() const;  // what opens it; empty when it is open
};
