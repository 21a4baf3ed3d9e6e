#pragma once
#include "server/tables/table_name.h"
#include "stand/in_turns.h"

// Something that opens for the player, and that he raises. The modes' tiles tell their own opening; see hub_tile.h.
struct Feature {
  std::string name;
  std::function<bool()> is_open;
  std::function<int()> progress = nullptr;  // it is used once this has moved; none where there is nothing to do
  std::function<int()> top = nullptr;       // of a ladder: what is climbed step by step, and should never stand long
  TableName table = {};                     // its own, for `./dev balance --shares`
};

// Stands beside the feature's habit, and makes `./dev simulate` and `./dev balance --shares` report it:
//   const FeatureEntry kFeature({.name = "potential", .is_open = …, .progress = …, .table = "Potential"});
struct FeatureEntry : InTurns<int, Feature> {
  explicit FeatureEntry(Feature feature, std::source_location where = std::source_location::current())
      : InTurns(0, std::move(feature), where) {}
};
