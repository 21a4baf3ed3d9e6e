#include "goods/goods_lists.h"

#include "goods/goods_kinds.h"
#include "goods/goods_widgets.h"
#include "shell/game_manager.h"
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

std::vector<Reveal::Step> GoodsSteps(Object& place, std::span<const _Reword_Item> items, float size) {
  place.DestroyChildren();
  Ui ui(place, {});
  std::vector<Reveal::Step> steps;
  for (const _Reword_Item& item : items) {
    steps.push_back({.object = &GoodsFrame(ui, item, size)->object(), .rarity = RarityOf(item.reword)});
  }
  return steps;
}
