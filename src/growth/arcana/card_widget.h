#pragma once
#include "engine/widgets/ui.h"
#include "growth/arcana/arcana_cards.h"
#include "shell/parts/grades.h"

// An arcana card on a screen: its emblem in the frame of its grade, with stars, element, type and upgrades. Without a
// copy it shows its back.
//
//   screen.card = TarotCard(ui, 132);
//   …
//   card->Init(HeldCard::Equipped());
class CardInfo_Abstract : public engine::Component {
 public:
  static constexpr float kAspect = 1.5f;    // height to width
  static constexpr float kNamedFrom = 128;  // a narrower card has no room for its name

  void Init(const 아르카나::HeldCard& 카드);
  const 아르카나::HeldCard& M_현재카드() const { return m_현재카드; }

  engine::Part<engine::Image> 카드이미지, emblem, 속성, 타입;
  std::array<engine::Part<engine::Image>, 아르카나::kTopAwakening> 각성_별개수;
  engine::Part<engine::Text> name, 강화도;
  engine::Part<engine::Object> face;

 private:
  아르카나::HeldCard m_현재카드;
};
CardInfo_Abstract* TarotCard(engine::Ui& ui, float width, engine::Box place = {});

namespace 아르카나 {

constexpr engine::Color kColor = engine::Color::Hex(0xc79bff);        // of the feature's screens
constexpr engine::Color PinkHexColor = engine::Color::Hex(0xf99eff);  // of what is fully upgraded

Rarity RarityOf(카드등급 등급);
engine::Picture 속성이미지가져오기(카드속성 속성);
engine::Picture 타입이미지가져오기(카드타입 타입);  // empty for 없음
engine::Picture EmblemOf(카드이름 이름);
engine::Picture FaceOf(카드등급 등급);  // on which the emblem stands
engine::Picture CardBack();

std::string GradeName(카드등급 등급);              // in its colour
std::string 이름등급강화도(const HeldCard& card);  // "Death (Agent) + 12"

}  // namespace 아르카나
