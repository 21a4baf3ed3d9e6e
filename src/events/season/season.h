#pragma once
#include "goods/reword.h"
#include "shell/hooks.h"

// Each month begins a new season. A feature says in its own file what it still owes of the old one and what starts
// anew; all of it is saved in one transaction with the new month:
//
//   const OnSeasonEnd kPays([](std::vector<_Reword_Item>& due) {
//     due.push_back({Reword::스피넬, std::exchange(unclaimed, 0)});
//   });
//   const OnNewSeason kLaps([] {
//     ResetColumns("RelicExcavation", {"TakeList"});  // whole columns,
//     Game().Of<MarbleBoard>().FinishesCount = 0;     // or by hand
//   });
//
// `Event` and `Event2` still hold the old season while these run.
using OnSeasonEnd = Hook<struct SeasonEndMoment, std::vector<_Reword_Item>&>;
using OnNewSeason = Hook<struct NewSeasonMoment>;

// Puts columns back to what a new player has there.
void ResetColumns(TableName table, std::initializer_list<std::string_view> columns);
