#pragma once
#include "backend/subject.h"

namespace backend {

// A player's guild, as far as other subjects care: its chat channel and its name on his profile.
struct Membership {
  std::string guild, name;  // both empty without one
};

// The subject that keeps the guilds says how they are found:  const MembershipEntry kMembers(FindGuildOf);
struct MembershipEntry {
  using Find = Membership (*)(Context&, const std::string& player);
  explicit MembershipEntry(Find find) { All().push_back(find); }
  static std::vector<Find>& All() {
    static std::vector<Find> all;
    return all;
  }
};

inline Membership MembershipOf(Context& context, const std::string& player) {
  for (const MembershipEntry::Find find : MembershipEntry::All()) {
    if (Membership found = find(context, player); !found.guild.empty()) return found;
  }
  return {};
}

}  // namespace backend
