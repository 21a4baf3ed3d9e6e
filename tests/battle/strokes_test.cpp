#include "battle/strokes.h"

#include <gtest/gtest.h>

#include "engine/drawing/bitmap.h"
#include "engine/offscreen.h"

namespace {

using namespace engine;

TEST(Strokes, WhatFallsLeavesTheFaceFree) {
  constexpr int kSize = 400;
  constexpr float kUnit = 80, kAtOnce = 0.02f, kSeconds = 0.3f;
  Offscreen screen(kSize, kSize);
  Painter& painter = *screen.painter;
  DrawnStroke sword({"sword", Way::Fall, 1.5f}, 0xffffff);
  const auto crosses = [&](float face) {
    const Matrix middle = Matrix::Move({kSize / 2, kSize / 2}) * Matrix::Scale({kUnit, -kUnit});
    const int column = static_cast<int>((middle * Vec2{face, 0}).x);
    for (float age = 0; age < kSeconds; age += kAtOnce) {
      painter.Begin(Color::Hex(0));
      sword.Draw(painter, middle, age, 1, 1, true);
      painter.End();
      const Bitmap drawn = painter.Read();
      for (int y = 0; y < kSize; ++y) {
        if (drawn.At(column, y)[1] > 0) return true;
      }
    }
    return false;
  };
  EXPECT_TRUE(crosses(0)) << "nobody's face is there";
  sword.face_width = 1;
  for (const float face : {-0.3f, 0.f, 0.2f}) {
    sword.face = face;
    EXPECT_FALSE(crosses(face)) << face;
  }
}

}  // namespace
