#pragma once
#include "growth/relics/relic_bonus.h"

class Relics;

enum class FindsRegion { 아스타나, 로라시아, 판데아, 공통지역 };

// What one draw fills: the three relics of a tier, or the finds of a region of the ancient ruins.
struct RelicSet {
  static constexpr int kTiers = 10;

  std::span<const RelicRow> rows;
  std::span<engine::Property<int>> points;
  int cap;

  static RelicSet Of(Relics& relics, int tier);  // tiers count from 1
  static RelicSet Of(Relics& relics, FindsRegion region);
};

// The first that isn't complete: the one that is drawn. In the end it is the last tier, and the first region.
int CurrentRelicTier();
FindsRegion CurrentFindsRegion();
std::string RegionName(FindsRegion region);
