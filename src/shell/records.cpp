#include "shell/records.h"

namespace {

size_t places = 1;  // the first stays empty

auto& Makers() {
  static std::array<std::vector<std::shared_ptr<void> (*)(Records&)>, 2> by_kind;
  return by_kind;
}

}  // namespace

void Records::Reserve(size_t& place) {
  if (place == 0) place = places++;
}

void Records::AddMaker(Kind kind, Maker make) { Makers()[kind].push_back(make); }

Records::Records() : places_(places) {
  for (const auto& makers : Makers()) {
    for (const Maker make : makers) made_.push_back(make(*this));
  }
}

Records::~Records() {
  while (!made_.empty()) made_.pop_back();  // the last first
}

void Records::Missing(std::string_view type) {
  throw std::logic_error(std::string(type) + " is no record: neither a TableOf nor a RecordOf names it");
}
