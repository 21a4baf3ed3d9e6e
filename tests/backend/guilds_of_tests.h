#pragma once
#include "backend/subjects/membership.h"

// Puts players into guilds, by their ids, for as long as it lives.
struct GuildsOfTests {
  ~GuildsOfTests() { of.clear(); }

  static inline std::map<std::string, std::string> of;
  static inline const backend::MembershipEntry kEntry{[](backend::Context&, const std::string& player) {
    const auto found = of.find(player);
    return found == of.end() ? backend::Membership() : backend::Membership{"id of " + found->second, found->second};
  }};
};
