/*
 * Repeatable chance: a generator whose whole state is one number, and a table of such generators
 * by purpose. Each stream's seed comes from the common seed and the purpose's name, so the order
 * of first use doesn't matter.
 */
#include "engine/base/random.h"

namespace engine {

static uint64_t seed_of_all = 1;
static std::map<std::string, Random, std::less<>> sources;

void Random::Seed(uint64_t seed) { state_ = seed; }

// SplitMix64: small, fast, and good for any seed.
uint64_t Random::Next() {
  uint64_t z = (state_ += 0x9e3779b97f4a7c15u);
  z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9u;
  z = (z ^ (z >> 27)) * 0x94d049bb133111ebu;
  return z ^ (z >> 31);
}

uint64_t Random::Below(uint64_t bound) {
  // The upper half of the 128-bit product is below `bound` without a division: a draw of 2^63 with
  // bound 6 gives 3.
  return static_cast<uint64_t>((static_cast<unsigned __int128>(Next()) * bound) >> 64);
}

double Random::Range(double low, double high) {
  // 53 bits fit a double exactly, and dividing by the largest of them lets `high` itself come up.
  constexpr double kSteps = (uint64_t{1} << 53) - 1;
  return low + (high - low) * (static_cast<double>(Next() >> 11) / kSteps);
}

size_t Random::PickWeighted(std::span<const double> weights) {
  if (weights.empty()) throw std::out_of_range("nothing to pick from");
  double total = 0;
  for (const double weight : weights) total += std::max(weight, 0.0);
  double left = Range(0.0, total);
  size_t last = weights.size() - 1;
  for (size_t i = 0; i < weights.size(); ++i) {
    if (weights[i] <= 0) continue;
    last = i;
    left -= weights[i];
    // With weights {1, 0, 3} and a draw of 2.5, 1.5 is left after the first, and the third takes
    // it below 0.
    if (left < 0) break;
  }
  return last;
}

Random& Chance(std::string_view purpose) {
  if (const auto found = sources.find(purpose); found != sources.end()) return found->second;
  uint64_t seed = seed_of_all;
  for (const char letter : purpose) seed = Random(seed ^ static_cast<uint8_t>(letter)).Next();
  return sources.emplace(purpose, seed).first->second;
}

void SeedChance(uint64_t seed) {
  seed_of_all = seed;
  // This ends every reference that `Chance` gave out, so ask for it again afterwards.
  sources.clear();
}

}  // namespace engine
