#pragma once
#include "backend/backend.h"

// A ranking of the service. It registers itself, in the file of the feature that posts to it.
class RankingEntry {
 public:
  explicit RankingEntry(backend::Ranking (*make)());
};

std::vector<backend::Ranking> RankingsForService();
