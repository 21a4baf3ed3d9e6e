#pragma once
#include "battle/monsters/creature.h"
#include "engine/drawing/graphics.h"

// What a creature is doing. All but the time are shares from 0 to 1, and several may go on at once.
struct CreaturePose {
  double time = 0;    // of its life
  float walking = 0;  // it comes nearer
  float blow = 0;     // how far its strike has got
  float room = 1;     // how much of its way forwards it takes
  float threat = 0;   // it rears up
  float flinch = 0;
  float rage = 0;  // it is nearly beaten
  float end = 0;   // of its fall
};

// A monster as a picture or, where it is put together, as a creature that moves from its joints. In a world it stands
// on its object's place.
class CreatureFigure : public engine::Image {
 public:
  const Creature* creature = nullptr;  // none for a picture
  CreaturePose pose;

  void Draw(engine::Painter& painter, const engine::Matrix& matrix, float alpha) override;

 private:
  engine::Matrix Stand() const;                            // the body's own movement
  float TurnOf(const Limb& limb) const;                    // against the body, in degrees
  engine::Matrix Apart(const Limb& limb, int part) const;  // where it flies when the creature falls to pieces
};
