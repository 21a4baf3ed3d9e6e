#pragma once
#include "battle/hit_flash.h"
#include "battle/monsters/blows.h"
#include "battle/monsters/creature_figure.h"
#include "battle/monsters/monster_pictures.h"
#include "engine/widgets/widgets.h"

class KeptClear;

enum class Recoil { Pushed, Thrown, Pressed, Turned, Shaken };  // how it takes a blow

// The body of a monster: its figure over its shadow. It comes in, breathes, hops or hovers, is pushed back and flashes
// when it is hit, winds up, strikes, casts, rages in its last quarter, and falls in its own way. It is only seen;
// nothing in a fight waits for it.
class MonsterBody : public engine::Component {
 public:
  static MonsterBody& Make(engine::Object& parent);

  void Wear(const MonsterLook& look);
  void TakeBlow(Recoil recoil = Recoil::Pushed);
  void Flash(float seconds) { flash_.Begin(seconds); }
  // Each in the manner of its own blow. `whom` is where that lands, in the world.
  void WindUp(float seconds);
  void Strike(std::optional<engine::Vec2> whom = {});
  void Cast(float seconds);  // rises and glows for so long
  void Spell(engine::Vec2 whom);
  void Fall();                  // of a second body, as its monster may go at once; that one clears itself away
  engine::Vec2 Center() const;  // in the world, where it stands when it is at rest
  // How far its face reaches to the left, or to the right, in the world and where it is now.
  float FaceEdge(bool right) const;
  engine::Rect Eyes() const;  // with the mouth, in the world and where they are now but for the head's own nods
  float Height() const { return height_; }
  const MonsterLook& Look() const { return look_; }
  float Width() const;
  float Reach() const;  // to the right of its feet
  // In the world: none of it is seen further to the right, and when it strikes its face stays before the hero's.
  float edge = 1000, front = -1000;

  void Destroyed() override;
  void Shown() override;  // it comes in from the right, and a lord from above
  void Frame() override;

 private:
  struct Span {
    double begin = -10;
    float seconds = 1;
    float Share(double now) const;  // rises to 1 while it lasts, and is back at 0 right after
  };
  void Build();
  using Marks = std::array<HitEffect, 2>;  // on whoever stands to its left, and to its right
  void Come(const BlowLook& look, Marks& marks, const std::optional<engine::Vec2>& whom);
  void ShowFall(double now);
  engine::Vec2 FaceSide(bool right) const;  // from its feet, at rest
  bool IsNearlyBeaten() const;

  engine::Part<CreatureFigure> picture_;
  engine::Part<engine::Image> shadow_;
  engine::Part<KeptClear> face_;
  MonsterLook look_{};
  engine::Rect eyes_;  // from its feet, at rest
  float height_ = 0;
  double shown_at_ = 0, hit_at_ = -10, strike_at_ = -10;
  Recoil recoil_{};
  HitFlash flash_;
  Span wind_up_, cast_;
  const BlowMove* move_ = &LookOf(Blow::Bite).move;  // how it strikes now
  Marks blow_, spell_;
  engine::Ref<engine::Object> marks_;  // these lie there, and outlast it
  std::optional<double> fell_at_;
};
