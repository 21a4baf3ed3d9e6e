#include "player/exp_table.h"

#include "engine/numbers.h"

namespace {

// square·L² + linear·L + constant, from a level on.
struct Band {
  int from;
  int64_t square, linear, constant;
};
constexpr Band kBands[] = {
    {180000, 65000, 65000, -936'580'000'000'000},
    {150000, 59000, 59000, -1'078'788'589'934'592},
    {70000, 7500, 7500, -21'200'000'000'000},
    {24000, 3500, 3500, -1'600'000'000'000},
    {4000, 1000, 1500, -11'214'000'000},
    {1000, 300, 500, -202'000'000},
    {301, 100, 125, -4'000'000},
    {201, 70, 85, -1'500'000},
    {161, 40, 50, -400'000},
    {121, 35, 40, -300'000},
    {81, 20, 28, -75'000},
    {41, 10, 15, -8'500},
    {std::numeric_limits<int>::min(), 5, 5, 200},
};

}  // namespace

uint64_t Exp_Table(int level) {
  if (level == 1) return 200;
  if (level == 2) return 230;
  const Band& band = *std::ranges::find_if(kBands, [&](const Band& each) { return level >= each.from; });
  if (level >= 1000) {
    const auto wide = static_cast<uint64_t>(level);
    return band.square * wide * wide + band.linear * wide + band.constant;
  }
  // Players' levels rest on the single-precision result, which differs from the exact one from level 409 on.
  const float linear = static_cast<float>(band.linear * level);
  const float square = static_cast<float>(level) * static_cast<float>(level);
  return engine::Truncate<uint64_t>(linear + square * static_cast<float>(band.square) +
                                    static_cast<float>(band.constant));
}
