#include "battle/run/hero_rules.h"

static const HeroRules* here = nullptr;

const HeroRules& HeroRules::Here() {
  static constexpr HeroRules kDefaults;
  return here ? *here : kDefaults;
}

HeroRules::InForce::InForce(const HeroRules& rules) : rules_(&rules) { here = rules_; }
HeroRules::InForce::~InForce() {
  if (here == rules_) here = nullptr;
}
