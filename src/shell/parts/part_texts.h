#pragma once
#include "engine/base/texts.h"

// The shared parts stand in the screens of any table, so their own words have a table to themselves.
constexpr const char* kPartTexts = "공용";

template <typename... A>
std::string PartText(std::string_view key, const A&... arguments) {
  return engine::Format(engine::Texts::Get().Find(kPartTexts, key), arguments...);
}
