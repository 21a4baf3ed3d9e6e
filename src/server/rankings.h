#pragma once
#include "backend/backend.h"
#include "engine/objects/time.h"

// A ranking of the service. It registers itself, in the file of the feature that posts to it.
class RankingEntry {
 public:
  explicit RankingEntry(backend::Ranking (*make)());
};

std::vector<backend::Ranking> RankingsForService();
engine::ServerTime EndOfSeason(backend::Season season);  // of the running one

// --- The player's own scores ---

// Posts a score, with these columns of his row. Until the service has taken it, it is kept with his progress and posted
// again, unless its season has ended. Returns false where that has to wait, as the service is silent.
bool PostScore(const std::string& ranking, const std::string& table, const Json& columns);
// One that is still to be posted is out of date once a transaction posts another.
void ForgetKeptScore(const std::string& ranking);
std::optional<int64_t> KeptScore(const std::string& ranking);

struct RankPlace {
  int64_t score = 0;
  int rank = 0;
};
// By the answer to `backend::OwnRank` or a page: zeros for who has no rank, and none where the service didn't tell.
std::optional<RankPlace> PlaceIn(const backend::Answer& answer);
// The score that was last posted or seen, as by who opens a ranking. Only without one since midnight, when seasons end,
// it waits for the service; none where that doesn't tell.
std::optional<int64_t> OwnScore(const std::string& ranking);
void LearnOwnScore(const std::string& ranking, int64_t score);
