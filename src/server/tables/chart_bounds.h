#pragma once
#include "prelude.h"

// The upper end of a range, for a column that counts how many of a chart's rows are done:
//   .Within(0, [] { return AllOf(Game().Of<Quest>().Quest_List); })
// A chart that isn't loaded sets no limit. One that gets shorter makes the saves beyond its new end unreadable.
constexpr auto AllOf = [](const auto& rows) { return rows.empty() ? -1 : std::ssize(rows); };
