#include "goods/mail_names.h"

namespace {

// By number; kinds without a name of their own are empty.
constexpr std::string_view kNames[] = {
    "money",
    "spinel",
    "coverstone",
    "gold",
    "",  // EXP
    "powder",
    "training",
    "soulstone",
    "offering",
    "weaponticket",
    "artifacts",
    "swordpaper",
    "petskillinit",
    "abilitystone",
    "demeritticket",
    "meritticket",
    "mileage",
    "soldiermark",
    "jobskillinit",
    "holymoly",
    "crystal",
    "rollticket",
    "processedcrystal",
    "awakeninginit",
    "shiningstone",
    "soldierexchange",
    "accelerant",
    "mysteriousegg",
    "eventgoods",
    "eventcoin",
    "eventdice",
    "eventrandom",
    "platinum",
    "blackmarketticket",
    "",  // 닉네임변경권
    "spiritenergy",
    "testtowermedal",
    "ether",
    "destinypoint",
    "",  // 속성경험치
    "jobpoint",
    "guildmycoin",
    "holymolypowder",
    "stamina",
    "eventspecialgoods",
    "exploit",
    "offlinetime",
    "eventgoods2",
    "wisdomcave",
    "guildrade",
    "guildwar",
    "wisdombook",
    "soldierpoint",
};
constexpr std::string_view kSpinel = kNames[static_cast<size_t>(Reword::스피넬)];

}  // namespace

std::string PostRewordToName(Reword goods) {
  const auto number = static_cast<size_t>(goods);
  return std::string(number < std::size(kNames) && !kNames[number].empty() ? kNames[number] : kSpinel);
}

Reword PostNameToReword(std::string_view name) {
  const auto found = std::ranges::find(kNames, name.empty() ? kSpinel : name);
  return found == std::end(kNames) ? Reword::스피넬 : static_cast<Reword>(found - std::begin(kNames));
}
