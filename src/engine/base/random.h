#pragma once
#include "prelude.h"

namespace engine {

// A source of chance. The same seed gives the same draws.
class Random {
 public:
  explicit Random(uint64_t seed = 1) { Seed(seed); }
  void Seed(uint64_t seed);
  uint64_t Next();

  // A whole number from `low` up to, but without, `high`; `low` where there is none between them.
  template <std::integral T>
  T Range(T low, T high) {
    if (high <= low) return low;
    return static_cast<T>(static_cast<uint64_t>(low) + Below(static_cast<uint64_t>(high) - static_cast<uint64_t>(low)));
  }
  // A real from `low` to `high`, both included.
  float Range(float low, float high) { return static_cast<float>(Range(double{low}, double{high})); }
  double Range(double low, double high);

  // Whether something of `percent` percent happens: one draw from 0 to 100 is below it.
  bool Happens(double percent) { return Range(0.0, 100.0) < percent; }

  template <typename C>
  void Shuffle(C& items) {
    for (size_t i = std::size(items); i > 1; --i) std::swap(items[i - 1], items[Below(i)]);
  }

  // Throws for an empty list.
  template <typename C>
  auto& Pick(C& items) {
    if (std::empty(items)) throw std::out_of_range("nothing to pick from");
    return items[Below(std::size(items))];
  }

  // An index drawn by weight. There is always one: the last with a weight where rounding leaves none, the last of all
  // where none has a weight.
  size_t PickWeighted(std::span<const double> weights);
  // The same for rows that have their weight in them: `PickWeighted(kBirds, &Bird::share)`.
  template <typename Rows, typename Weight>
  size_t PickWeighted(const Rows& rows, Weight weight) {
    std::vector<double> weights;
    for (const auto& row : rows) weights.push_back(std::invoke(weight, row));
    return PickWeighted(weights);
  }

 private:
  uint64_t Below(uint64_t bound);
  uint64_t state_ = 0;
};

// The game's source for a purpose: `Chance("drops").Happens(5)`. Each is a stream of its own, made from the one seed
// when it is first named, so one more draw for the drops changes no fight. "looks" are what only the eye meets.
Random& Chance(std::string_view purpose);
// Begins all of them anew. The same seed gives the same run.
void SeedChance(uint64_t seed);

}  // namespace engine
