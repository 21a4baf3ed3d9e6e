#pragma once
#include "engine/drawing/painter.h"

namespace engine {

// Where another drawing belongs on one, as its file says: joints="head -40 -64; tail 48 -62 15 0.9". What is put there
// is scaled, mirrored too where the scale is below 0, and then turned, in degrees.
struct Joint {
  std::string name;
  Vec2 place;
  float turn = 0, scale = 1;

  Vec2 Stretch() const { return {scale, std::abs(scale)}; }
  Matrix Placed() const { return Matrix::Move(place) * Matrix::Turn(turn) * Matrix::Scale(Stretch()); }
};
std::vector<Joint> JointsOf(const Picture& drawing);  // reads the file anew

// Drawings that never move against each other are one picture: its name joins theirs by "+", and each says where it
// lies, turned and scaled: "pets/body@0,0+pets/head?E8A858@24,-12,10,0.9".
std::string LayerName(std::string_view drawing, const Joint& at);

}  // namespace engine
