#include "growth/relics/openings.h"

#include "engine/base/random.h"

PaidAction Openings::Open(size_t index, bool random) const {
  return {
      .conditions = {{!open[index], random ? InfoType::모두개방 : InfoType::이미구입}},
      .price = {{Reword::유물잔해, random ? RandomPrice() : prices.chosen}},
      .log = log(index, random),
      .change = [place = &open[index]] { *place = true; },
  };
}

std::vector<size_t> Openings::Closed() const {
  std::vector<size_t> closed;
  for (size_t i = 0; i < open.size(); ++i) {
    if (!open[i]) closed.push_back(i);
  }
  return closed;
}

std::optional<size_t> Openings::OpenRandom() const {
  const std::vector<size_t> closed = Closed();
  const size_t index = closed.empty() ? 0 : engine::Chance("openings").Pick(closed);
  return Open(index, true).Run() ? std::optional(index) : std::nullopt;
}
