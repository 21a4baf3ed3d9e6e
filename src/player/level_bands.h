#pragma once
#include "engine/base/numbers.h"

// A curve over the levels, in bands: from its first level on, each gives square·L² + slope·L + plus. It is calculated
// in single precision, on whose results the players' records rest, unless the band is exact.
struct LevelBand {
  int first;
  int64_t square, slope, plus;
  bool exact = false;
};

// Levels below the first band belong to it.
inline BigInteger AtLevel(std::span<const LevelBand> bands, int level) {
  const LevelBand& band = std::ranges::upper_bound(bands.subspan(1), level, {}, &LevelBand::first)[-1];
  if (band.exact) return BigInteger(level) * level * band.square + BigInteger(level) * band.slope + band.plus;
  const auto x = static_cast<float>(level);
  const float sum = static_cast<float>(band.slope * level) + x * x * static_cast<float>(band.square);
  return engine::TruncateBig(sum + static_cast<float>(band.plus));
}
