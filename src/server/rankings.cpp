#include "server/rankings.h"

static std::vector<backend::Ranking (*)()>& Registry() {
  static std::vector<backend::Ranking (*)()> rankings;
  return rankings;
}

RankingEntry::RankingEntry(backend::Ranking (*make)()) { Registry().push_back(make); }

std::vector<backend::Ranking> RankingsForService() {
  std::vector<backend::Ranking> made;
  for (const auto make : Registry()) made.push_back(make());
  return made;
}
