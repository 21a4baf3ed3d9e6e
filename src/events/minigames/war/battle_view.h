#pragma once
#include "battle/strokes.h"
#include "engine/drawing/graphics.h"
#include "events/minigames/war/battle.h"

class Rigmar_SpriteList;

constexpr engine::Color TeamColor(승부맞추기::Team team) {
  return engine::Color::Hex(team == 승부맞추기::Team::블루 ? 0x58a8ff : 0xff5a5a);
}

// Shows a battle in the world: a dressed figure for each unit, and over them their bars, the missiles and what flashes.
class BattleView : public engine::Graphic {
 public:
  static BattleView& Make(engine::Object& parent);
  void Show(승부맞추기::Battle& battle);  // in place of the last one; it must live as long as it is shown
  승부맞추기::Battle* battle() const { return battle_; }
  void LateFrame() override;
  void Draw(engine::Painter& painter, const engine::Matrix& matrix, float alpha) override;

  std::optional<승부맞추기::Team> picked;

 private:
  using Unit = 승부맞추기::Unit_FSM;
  struct Flash {
    engine::Picture picture;
    engine::Vec2 place;
    engine::Color color;
    float size, seconds;
    std::string number = {};     // beside his bar what wounds him, above it what strengthens him
    const Unit* unit = nullptr;  // whom it follows
    float age = 0;
  };
  struct Hit {
    DrawnStroke stroke;
    engine::Vec2 place;
    float size, facing;  // of who strikes
    float age = 0;
  };
  void ShowWound(const Unit& unit, const 승부맞추기::Wound& wound);
  void DrawBar(engine::Painter& painter, const engine::Matrix& matrix, const Unit& unit) const;
  Rigmar_SpriteList& FigureOf(const Unit& unit) const;
  engine::Vec2 Seen(engine::Vec2 place) const { return {place.x, place.y * spread_}; }
  engine::Vec2 ChestOf(const Unit& unit) const;
  size_t IndexOf(const Unit& unit) const { return &unit - battle_->units.data(); }
  void StandApart();
  void SpareFaces(const Unit& unit) const;

  승부맞추기::Battle* battle_ = nullptr;
  engine::Object* ground_ = nullptr;
  float spread_ = 1, size_ = 1;  // small armies stand further apart than they do for the rules, and are larger
  float apart_ = 1;              // the more room there is for each, the further they keep from each other
  std::vector<Rigmar_SpriteList*> figures_;  // as the units
  std::vector<engine::Vec2> stands_;         // where they are seen, so far apart that nobody covers a face
  std::vector<Flash> flashes_;
  std::vector<Hit> hits_;
  std::vector<engine::Connection> follows_;
};
