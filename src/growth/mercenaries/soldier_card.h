#pragma once
#include "engine/widgets/ui.h"
#include "growth/mercenaries/roster.h"

// How mercenaries appear on screens:
//
//   screen.figure = SoldierFigure(ui, 260);                       // later: screen.figure->Show(SoldierType::톰)
//   screen.cards = SoldierCards(ui, 4, 120);                      // all sixteen
//   cards[i]->Show({.soldier = soldier, .note = AttributeIcons(soldier), .dim = !owned, .mark = "🔒"});

class Rigmar_SpriteList;

// A mercenary who only stands there.
class Soldier_Profile : public engine::Component {
 public:
  void Show(SoldierType soldier, bool grey = false);  // `없음`: nobody
  void Frame() override;

  engine::Part<Rigmar_SpriteList> rig;
  bool breathes = false;
};
Soldier_Profile* SoldierFigure(engine::Ui& ui, float height);                     // whole, on a glow; 0.9 as wide
Soldier_Profile* SoldierPortrait(engine::Ui& ui, float height, float width = 0);  // his head; square without a width
void DressAs(Rigmar_SpriteList& rig, SoldierType soldier);

// A mercenary in a list or a slot. It has no action of its own.
class SoldierCard : public engine::Component {
 public:
  struct Face {
    SoldierType soldier{};  // `없음`: an empty slot
    std::string note;       // below his name
    bool chosen = false;
    bool dim = false;      // he can't be had now
    engine::Picture mark;  // in the corner: why not, or what he does
  };
  void Show(const Face& face);
  SoldierType Soldier() const { return soldier_; }

  engine::Part<engine::Button> 용병선택;
  engine::Part<Soldier_Profile> 용병초상화;
  engine::Part<engine::Text> 용병이름, note;
  engine::Part<engine::Image> mark, empty;

 private:
  SoldierType soldier_{};
};
// `box` has a height. A card that is lower than 110 has no room for a note.
SoldierCard* SoldierCardOf(engine::Ui& ui, const engine::Box& box);
// The first `count` of the sixteen, as a grid.
std::vector<SoldierCard*> SoldierCards(engine::Ui& ui, int columns, float height, size_t count = kSoldierCount);

const char* Get_용병의뢰_능력치이미지(용병의뢰::능력치 능력치);  // an emoji, which can stand in a text too
std::string AttributeIcons(SoldierType soldier);                 // his three
