#include "player/costume/costume.h"

#include "player/stats/calculate_manager.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"

namespace {

using enum Costume_Parts_Type;
using enum Costume_Purchase_Type;

// The types that give a gain, and its slots.
constexpr std::array kDressed{머리, 얼굴, 상의, 하의};
constexpr std::array kSlots{&CalculateManager::costume_Hair_Gold, &CalculateManager::costume_Eyes_Gold,
                            &CalculateManager::costume_Top_Exp, &CalculateManager::costume_Bottom_Exp};

// The parts that aren't basic.
struct Special {
  Costume_Parts_Type type;
  Costume_Purchase_Type kind;
  std::vector<int> numbers;
};
std::vector<Special> Specials() {
  return {
      {머리, 이벤트한정, {20, 23, 26, 36}},
      {머리, 인앱상품, {18, 19, 34, 35}},
      {얼굴, 이벤트한정, {22, 23, 24, 31}},
      {얼굴, 인앱상품, {21, 30}},
      {상의, 이벤트한정, {28, 30, 32, 39}},
      {상의, 인앱상품, {27, 38}},
      {하의, 이벤트한정, {22, 24, 26, 33}},
      {하의, 인앱상품, {21, 32}},
      {무기, 이벤트한정, {49}},
      {무기, 인앱상품, {48, 65, 75, 76, 77}},
      {무기, 리뉴얼무기, {50, 51, 52, 53, 54, 55, 56, 57, 58, 59, 60, 61, 62, 63, 64}},
      {무기, 리뉴얼무기, {66, 67, 68, 69, 70, 71, 72, 73, 74}},
      {채팅창, 인앱상품, {1}},
  };
}

const SlotsAfterLoad kGains([] {
  for (const Costume_Parts_Type type : kDressed) Game().Of<Costume>().FillSlot(type);
});

}  // namespace

Costume::Costume() {
  for (const auto& [type, kind, numbers] : Specials()) {
    for (const int number : numbers) Of(type, number).costume_Purchase_Type = kind;
  }
  for (const Costume_Parts_Type type : kDressed) {
    for (Costume_Item& item : Of(type).items) item.Is_Buy.SetEffect([this, type](bool&) { FillSlot(type); });
  }
}

Current_Costume Costume::Worn() const {
  return {parts[0].Num, parts[1].Num, parts[2].Num, parts[3].Num, parts[4].Num, parts[5].Num};
}

int Costume::GainOf(Costume_Parts_Type type, Costume_Purchase_Type kind) {
  constexpr std::array kByKind{3, 6, 0, 0};
  return type < 무기 ? kByKind.at(static_cast<size_t>(kind)) : 0;
}

void Costume::FillSlot(Costume_Parts_Type type) {
  int gain = 0;
  for (const Costume_Item& item : Of(type).items) {
    if (item.Is_Buy) gain += GainOf(type, item.costume_Purchase_Type);
  }
  Game().Of<CalculateManager>().*kSlots.at(static_cast<size_t>(type)) = gain;
}

bool Costume::Parts::HasAllBasic() const {
  return std::ranges::all_of(
      items, [](const Costume_Item& item) { return item.Is_Buy || item.costume_Purchase_Type != 기본; });
}
