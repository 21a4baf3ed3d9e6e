#include "growth/relics/openings.h"

#include "engine/base/random.h"

static bool Open(const Openings& places, size_t index, bool random) {
  return PaidAction{
      .conditions = {{!places.open[index], random ? InfoType::모두개방 : InfoType::이미구입}},
      .price = {{Reword::유물잔해, random ? places.RandomPrice() : places.prices.chosen}},
      .log = places.log(index, random),
      .change = [&] { places.open[index] = true; },
      .tables = {places.table},
  }
      .Run();
}

std::vector<size_t> Openings::Closed() const {
  std::vector<size_t> closed;
  for (size_t i = 0; i < open.size(); ++i) {
    if (!open[i]) closed.push_back(i);
  }
  return closed;
}

bool Openings::OpenChosen(size_t index) const { return Open(*this, index, false); }

std::optional<size_t> Openings::OpenRandom() const {
  const std::vector<size_t> closed = Closed();
  const size_t index = closed.empty() ? 0 : engine::Chance("openings").Pick(closed);
  return Open(*this, index, true) ? std::optional(index) : std::nullopt;
}
