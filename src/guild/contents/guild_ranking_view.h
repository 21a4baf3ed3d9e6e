#pragma once
#include "shell/parts/ranking_list.h"

// The guilds' rankings for a RankingBoard. An entry's `player` is its guild's id.
struct GuildRanks {
  bool failed = false;
  std::vector<RankEntry> entries;
  RankEntry own;  // rank 0 without a score
};
// The own guild's place among `around` others on each side. With `top`, the best so many are listed in their place.
void LoadGuildRanks(const std::string& ranking, int around, int top, std::function<void(GuildRanks)> then);

// The words below an entry popup's picture: the hours, and whether the day's entry can be used.
class HubTile;
void EntryState(engine::Ui& ui, const HubTile& content);
