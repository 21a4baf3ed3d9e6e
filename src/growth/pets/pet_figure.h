#pragma once
#include "engine/widgets/ui.h"

enum class 펫타입;

// A pet as he looks at a level, put together from drawings. He trots on the spot and looks to the right: in a world he
// stands on his object's place, on a screen he fills its rectangle.
class PetFigure : public engine::Graphic {
 public:
  explicit PetFigure(펫타입 타입);
  static std::vector<int> FormLevels(펫타입 타입);  // from which he has each of his forms

  bool SetLevel(int level);  // tells whether he has changed from one form to another
  int Form() const { return form_; }
  bool Flies() const;
  void Pounce();  // unless he is in the middle of one
  bool IsPouncing() const { return Now() < pounce_ends_; }
  bool shadowed = false;  // only his outline, and still: a form that is yet to come

  void Draw(engine::Painter& painter, const engine::Matrix& matrix, float alpha) override;

 private:
  enum Part { Tail, Wing, Leg, Body, Armour, Mane, Scarf, Horns, Head, Crown, kParts };
  double Now() const;

  펫타입 타입_;
  int form_ = 0;
  bool dressed_ = false;
  std::array<engine::Picture, kParts> parts_;  // empty where the form has none
  engine::Picture shows_;                      // when he strikes
  double pounce_ends_ = 0;
};
PetFigure* PetOnScreen(engine::Ui& ui, 펫타입 타입, const engine::Box& box);

// Puts both pets beside a hero. Each is seen once he is bought, grows with his level and pounces at every attack.
void AddPets(engine::Object& hero);
