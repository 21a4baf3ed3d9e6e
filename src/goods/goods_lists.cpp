#include "goods/goods_lists.h"

#include "goods/goods_kinds.h"
#include "goods/goods_widgets.h"
#include "shell/game_manager.h"
#include "shell/parts/grades.h"
#include "shell/public_library.h"

using namespace engine;

Rarity RarityOf(Reword kind) {
  static constexpr std::array kByGrade{Rarity::Common, Rarity::Epic, Rarity::Legend};
  const GoodsKind* found = GoodsKind::Find(kind);
  return found ? kByGrade.at(found->grade) : Rarity::Common;
}

Odds OddsOf(const _Reword_Item& item, double weight) {
  return {GameManager::Reword_EnumToImg(item.reword),
          GameManager::EnumToString(item.reword) + " ×" + Publiclibrary::Change_Unit(item.Count), weight,
          RarityOf(item.reword)};
}

void TellGains(std::string text, std::span<const std::pair<std::string, std::string>> gains) {
  for (size_t i = 0; i < gains.size(); ++i) {  // two a line
    text += i % 2 == 0 ? "\n" : " · ";
    text += gains[i].first + " " + InColor(gains[i].second, theme::kYellow);
  }
  Publiclibrary::NoticePoPUP(text);
}

void TellReward(std::span<const _Reword_Item> items) {
  std::vector<_Reword_Item> sums;
  for (const _Reword_Item& item : items) {
    const auto sum = std::ranges::find(sums, item.reword, &_Reword_Item::reword);
    sum == sums.end() ? sums.push_back(item) : void(sum->Count += item.Count);
  }
  std::vector<std::pair<std::string, std::string>> gains;
  for (const _Reword_Item& sum : sums) {
    gains.emplace_back(GameManager::EnumToString(sum.reword), Publiclibrary::Change_Unit(sum.Count));
  }
  TellGains(GameManager::Get_InfoPopUp(InfoType::보상획득), gains);
}

std::vector<Reveal::Step> GoodsSteps(Object& place, std::span<const _Reword_Item> items, float size) {
  place.DestroyChildren();
  Ui ui(place, {});
  std::vector<Reveal::Step> steps;
  for (const _Reword_Item& item : items) {
    steps.push_back({.object = &GoodsFrame(ui, item, size)->object(), .rarity = RarityOf(item.reword)});
  }
  return steps;
}
