#include "growth/arcana/card_widget.h"

#include "shell/game_manager.h"
#include "shell/parts/lines.h"

using namespace engine;

namespace 아르카나 {

Rarity RarityOf(카드등급 등급) {
  return std::array{Rarity::Uncommon, Rarity::Epic, Rarity::Legend, Rarity::Mythic}.at(static_cast<size_t>(등급));
}

Picture 속성이미지가져오기(카드속성 속성) { return std::array{"🌪️", "🔥", "💧", "⛰️"}.at(static_cast<size_t>(속성)); }

Picture 타입이미지가져오기(카드타입 타입) {
  if (타입 == 카드타입::없음) return {};
  return std::array{"💪", "🔮", "🧠"}.at(static_cast<size_t>(타입) - 1);
}

Picture EmblemOf(카드이름 이름) {
  constexpr std::array kEmblems{"🧭", "🎩", "📖",           "🌹", "👑", "🗝️", "💞", "🐎",
                                "⚖️",  "🏮", "arcana/wheel", "🦁", "🦇", "💀", "🏺"};
  return kEmblems.at(static_cast<size_t>(이름) - 1);
}

Picture FaceOf(카드등급 등급) {
  // The frame, the night within it, the light behind the emblem.
  constexpr std::array kFaces{"arcana/card?6ED080,14382A,2E7A4E", "arcana/card?C08CF8,281648,6A3EB0",
                              "arcana/card?FFC247,44280C,B0741E", "arcana/card?FF7070,400E1E,A82838"};
  return kFaces.at(static_cast<size_t>(등급));
}

Picture CardBack() { return "arcana/back"; }

std::string GradeName(카드등급 등급) { return InColor(GameManager::EnumToString(등급), GradeColor(RarityOf(등급))); }

static std::string UpgradesOf(const HeldCard& card) {
  if (!card.강화Max체크()) return Format("+ {0}", card.upgrades);
  return InColor(Format("+ {0}", card.upgrades + card.transcendence), PinkHexColor);
}

std::string 이름등급강화도(const HeldCard& card) {
  const 카드등급 등급 = card.Info().등급;
  return Format("{0} {1} {2}", GameManager::EnumToString(card.이름),
                InColor("(" + GameManager::EnumToString(등급) + ")", GradeColor(RarityOf(등급))), UpgradesOf(card));
}

}  // namespace 아르카나

using namespace 아르카나;

void CardInfo_Abstract::Init(const HeldCard& 카드) {
  m_현재카드 = 카드;
  const bool owned = 카드 && 카드.copies > 0;
  face->Show(owned);
  카드이미지->Set(owned ? FaceOf(카드.Info().등급) : CardBack());
  if (name) name->Set(카드 ? GameManager::EnumToString(카드.이름) : "");
  if (!owned) return;
  emblem->Set(EmblemOf(카드.이름));
  속성->Set(속성이미지가져오기(카드.Info().속성));
  타입->Set(타입이미지가져오기(카드.Info().타입));
  for (int star = 0; star < kTopAwakening; ++star) {
    각성_별개수[star]->Set(star < 카드.각성도계산하기() ? "effects/star?FFD75A" : "effects/star?4A4660");
    각성_별개수[star]->object().scale = {1, 1};
  }
  if (강화도) 강화도->Set(카드.upgrades > 0 ? UpgradesOf(카드) : "");
}

CardInfo_Abstract* TarotCard(Ui& ui, float width, Box place) {
  place.width = width;
  place.height = width * CardInfo_Abstract::kAspect;
  const bool named = width >= CardInfo_Abstract::kNamedFrom;
  const auto square = [&](float share, Vec2 anchor) {
    return Box{.width = width * share, .height = width * share, .anchor = anchor};
  };
  const auto line = [&](float y) {
    const TextLook look = theme::Sized(theme::kOutside, std::max(theme::kSmallestText, width / 8));
    Text* text = OneLine(ui, theme::Aligned(look, Align::Center), {.width = width, .anchor = {0.5f, y}});
    return text;
  };
  return ui.Part<CardInfo_Abstract>(place, [&](CardInfo_Abstract& card) {
    card.카드이미지 = ui.Image(CardBack(), {.fill = true});
    card.face = ui.Free({.fill = true}, [&] {
      card.emblem = ui.Image({}, square(0.54f, {0.5f, 0.37f}));
      card.속성 = ui.Image({}, square(0.19f, {0.07f, 0.045f}));
      card.타입 = ui.Image({}, square(0.19f, {0.93f, 0.045f}));
      ui.Row({.anchor = {0.5f, named ? 0.76f : 0.9f}}, [&] {
        for (Part<Image>& star : card.각성_별개수) star = ui.Image({}, square(0.16f, {}));
      });
      if (named) card.강화도 = line(0.05f);
    });
    card.face->Hide();
    if (named) card.name = line(0.95f);
  });
}
