#pragma once
#include "battle/hero/player_rows.h"
#include "battle/hero/rig.h"
#include "battle/hero/souls.h"
#include "engine/widgets/ui.h"

// A player as others see him: his costume, his blade's glow and his souls. He breathes until he is given another move.
class PlayerFigure : public engine::Component {
 public:
  static PlayerFigure& Make(engine::Object& parent);  // in a world, with his feet at the parent's place

  void Show(const PlayerLook& look);
  void ShowUnarmed(const PlayerLook& look);
  void ShowBeaten(PlayerLook look);
  const PlayerLook& Look() const { return look_; }
  void Frame() override;

  RigPose (*move)(float share) = nullptr;  // of hero_moves.h; none: who has the rig poses him
  float move_seconds = 2.4f;
  engine::Part<Rigmar_SpriteList> rig;

 private:
  PlayerLook look_;
  Souls 영혼이펙트{};
};
// On a screen, 0.8 as wide as high.
PlayerFigure* FigureOfPlayer(engine::Ui& ui, float height);

// His face alone.
class PlayerFace : public engine::Component {
 public:
  void Show(const Current_Costume& costume, const WornArmour& armour = {});
  engine::Part<engine::Image> hair_back, head, eyes, hair, helmet;
};
PlayerFace* FaceOfPlayer(engine::Ui& ui, float size);
