#include "stand/feature.h"

#include "growth/weapon/weapon.h"
#include "player/player_info.h"

Features AllFeatures() {
  Features all;
  for (const auto& entry : FeatureEntry::All()) std::ranges::move(entry(), std::back_inserter(all));
  return all;
}

std::function<bool()> FromLevel(int level) {
  return [level] { return Game().Of<PlayerInfo>().swordsmanship_Level >= level; };
}
std::function<bool()> FromWeaponTier(int tier) {
  return [tier] { return Game().Of<Weapon>().Weapon_Type >= tier; };
}

Features Steps(std::string_view name, int first, int last, std::function<int()> reached) {
  Features all;
  for (int step = first; step <= last; ++step) {
    all.push_back({engine::Format("{0} {1}", name, step), [=] { return reached() >= step; }});
  }
  return all;
}
