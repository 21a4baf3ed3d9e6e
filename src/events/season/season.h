#pragma once
#include "goods/reword.h"
#include "shell/hooks.h"

// Each month begins a new season. A feature says in its own file what it still owes of the old one and what starts
// anew; all of it is saved in one transaction with the new month:
//
//   const OnNewSeason kLaps([](SeasonChange& change) {
//     change.paid.push_back({Reword::스피넬, unclaimed});
//     change.Reset("RelicExcavation", {"TakeList"});  // whole columns,
//     Game().Of<MarbleBoard>().FinishesCount = 0;              // or by hand
//   });
//
// `Event` and `Event2` still hold the old season while these run.
struct SeasonChange {
  std::vector<_Reword_Item> paid;

  // Puts columns back to what a new player has there, and has their table saved.
  void Reset(TableName table, std::initializer_list<std::string_view> columns);
};
using OnNewSeason = Hook<struct NewSeasonMoment, SeasonChange&>;

// By the server's clock, as 202603.
int RunningMonth();
