#pragma once
#include "shell/parts/ranking_list.h"

class HubTile;

// The guilds' rankings for a RankingBoard. An entry's `player` is its guild's id.
struct GuildRanks {
  bool failed = false;
  std::vector<RankEntry> entries;
  RankEntry own;  // rank 0 without a score
};
// The own guild and up to `around` others on each side of it, or nobody without a place. Where none are wanted, the
// best hundred.
void LoadGuildRanks(const std::string& ranking, int around, std::function<void(GuildRanks)> then);

// An entry popup's words on the day's entry, the opening hours and the week's end. They renew an entry that is due.
void EntryState(engine::Ui& ui, const HubTile& content);
