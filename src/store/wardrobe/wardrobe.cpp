#include "store/wardrobe/wardrobe.h"

#include "goods/paid_action.h"
#include "growth/weapon/weapon.h"
#include "player/player_info.h"
#include "server/dates.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"

namespace {

using enum Costume_Parts_Type;
using enum Costume_Purchase_Type;

// Hair, eyes, top, bottom and weapon of each event; -1 where it has none.
struct EventOutfit {
  Dated event;
  std::array<int, 5> numbers;
};
constexpr EventOutfit kEventOutfits[]{{Dated::봄맞이이벤트, {20, 22, 28, 22, -1}},
                                      {Dated::어린이날이벤트, {23, 23, 30, 24, 49}},
                                      {Dated::호국보훈의날이벤트, {26, 24, 32, 26, -1}},
                                      {Dated::크리스마스이벤트, {36, 31, 39, 33, -1}}};

// The tiers of the renewal swords, in their order.
constexpr std::array RenewalCostumeConditions{10, 20,  80,  30, 40,  100, 50,  60,  120, 70,  80,  140,
                                              90, 110, 160, 90, 110, 160, 130, 150, 180, 170, 190, 200};

bool WearsCoordinatedOutfit() {
  const Current_Costume worn = Game().Of<Costume>().Worn();
  return std::array{worn.Hair_Num, worn.Eyes_Num, worn.Top_Num, worn.Bottom_Num} == std::array{6, 17, 13, 19};
}

}  // namespace

Costume_Purchase_Type CostumePart::Kind() const { return Game().Of<Costume>().Of(type, number).costume_Purchase_Type; }

std::optional<int> CostumePart::WeaponTier() const {
  if (type != 무기) return std::nullopt;
  if (Kind() == 리뉴얼무기) {
    const auto before = Game().Of<Costume>().Of(무기).items | std::views::take(number);
    const auto nth = std::ranges::count(before, 리뉴얼무기, &Costume::Costume_Item::costume_Purchase_Type);
    return RenewalCostumeConditions.at(static_cast<size_t>(nth));
  }
  for (int tier = 0; const std::optional<int> sword = Weapon::SwordOfTier(tier); tier += Weapon::kTiersASword) {
    if (sword == number) return tier;
  }
  return std::nullopt;
}

CostumePart::State CostumePart::GetState() const {
  Costume& costume = Game().Of<Costume>();
  if (costume.Of(type).Num == number) return State::Worn;
  if (costume.Of(type, number).Is_Buy) return State::Owned;
  if (Kind() == 인앱상품 || type == 채팅창) return State::NotSold;
  if (Kind() != 이벤트한정) return type == 무기 ? State::NeedsWeapon : State::ForSale;
  if (Game().Of<PlayerInfo>().swordsmanship_Level <= kLimitedAboveLevel) return State::NeedsLevel;
  const auto is_running = [this](const EventOutfit& outfit) {
    return outfit.numbers.at(static_cast<size_t>(type)) == number && Game().Of<Dates>().Of(outfit.event).IsOpen();
  };
  return std::ranges::any_of(kEventOutfits, is_running) ? State::InItsEvent : State::ForSale;
}

PaidAction CostumePart::Buy() const {
  return {
      .conditions = {{GetState() == State::ForSale, InfoType::구매불가능}},
      .price = {{Reword::스피넬,
                 Kind() == 이벤트한정 ? Costume::Premium_Costume_Price : Costume::Normal_Costume_Price}},
      .log = {"코스튬", {{"코스튬파츠", engine::EnumName(type)}, {"코스튬번호", number}}},
      .change = [part = *this] { Game().Of<Costume>().Of(part.type, part.number).Is_Buy = true; },
  };
}

bool CostumePart::Wear() const {
  if (GetState() != State::Owned) return false;
  Game().Of<Costume>().Of(type).Num = number;
  if (type < 무기 && WearsCoordinatedOutfit()) Tell(Deed::OutfitMatched);
  return true;
}

std::vector<CostumePart> BasicCostumesForSale() {
  std::vector<CostumePart> parts;
  for (const Costume_Parts_Type type : {머리, 상의, 얼굴, 하의}) {
    for (int number = 0; number < std::ssize(Game().Of<Costume>().Of(type).items); ++number) {
      const CostumePart part{type, number};
      if (part.Kind() == 기본 && part.GetState() == CostumePart::State::ForSale) parts.push_back(part);
    }
  }
  return parts;
}

void UnlockSwords() {
  for (int number = 0; Costume::Costume_Item & sword : Game().Of<Costume>().Of(무기).items) {
    if (const auto tier = CostumePart{무기, number++}.WeaponTier())
      sword.Is_Buy = Game().Of<Weapon>().Weapon_Type >= *tier;
  }
}

void WieldNewestSword() {
  UnlockSwords();
  if (const auto sword = Weapon::SwordOfTier(Game().Of<Weapon>().Weapon_Type)) CostumePart{무기, *sword}.Wear();
}
