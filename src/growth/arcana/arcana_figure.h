#pragma once
#include "battle/hero/rig.h"
#include "battle/strokes.h"
#include "growth/arcana/arcana_cards.h"

// What an arcana card turns into: a person in its costume, who acts in the card's own way.
class CardFigure : public engine::Component {
 public:
  static constexpr float kSecondsToAct = 0.4f;  // from the beginning of his movement to its blow

  static CardFigure& Make(engine::Object& parent, 아르카나::카드이름 card);

  void ActIn(double seconds);  // until the blow
  // On whom the card acts, and when it hurts. The Empress has three gifts, the Emperor two blows.
  void ShowEffect(engine::Vec2 hero, std::optional<engine::Vec2> enemy, size_t which = 0);
  void Strike(engine::Vec2 enemy, size_t which = 0);

  void Frame() override;

 private:
  아르카나::카드이름 card_{};
  Rigmar_SpriteList* rig_ = nullptr;
  HitEffect hit_;
  std::deque<double> blows_;  // of which the first is the last that has begun
};
