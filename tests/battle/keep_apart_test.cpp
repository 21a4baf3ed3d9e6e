#include "battle/keep_apart.h"

#include <gtest/gtest.h>

using engine::Vec2;

TEST(KeepApart, ACrowdOnOneSpotIsSoonSeenOneByOneAndStaysInItsPlace) {
  constexpr Vec2 kRoom{2, 1};
  std::array<Vec2, 6> places;
  std::vector<Vec2*> crowd;
  for (Vec2& place : places) {
    place = {3 + 0.01f * static_cast<float>(crowd.size() % 2), 4};
    crowd.push_back(&place);
  }
  for (int frame = 0; frame < 60; ++frame) KeepApart(crowd, kRoom);
  Vec2 middle;
  for (const Vec2& one : places) {
    middle += one * (1.f / places.size());
    for (const Vec2& other : places) {
      if (&one != &other) EXPECT_GT(std::hypot((one.x - other.x) / kRoom.x, (one.y - other.y) / kRoom.y), 0.95f);
    }
  }
  EXPECT_NEAR(middle.x, 3, 0.01);
  EXPECT_NEAR(middle.y, 4, 0.01);
}
