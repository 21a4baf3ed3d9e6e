#pragma once
#include "engine/drawing/graphics.h"

namespace engine {

// Looks at the world. Its height is half of what it sees, in world units.
class Camera {
 public:
  Vec2 position;
  float size = 10;
  uint32_t groups = ~0u;                      // which groups of objects it shows
  Ref<Object> follow;                         // its position keeps to this
  void Shake(float strength, float seconds);  // a new one takes the place of the old
  void Step(float seconds);                   // of real time

  // From the world to a screen of 720 × 1480.
  Matrix ToScreen() const;

 private:
  float strength_ = 0, left_ = 0, length_ = 1, time_ = 0;
};

// How the 720 × 1480 screen stands on a target of another size: as large as fits, in the middle.
Matrix Letterbox(Vec2 target);

// Draws all that is visible onto the painter, which has begun its frame. Lays out what has changed.
void DrawWorld(Painter& painter, Object& kept, Object& scene, const Camera& camera);

// What is touched at a point of the screen: the topmost graphic that catches touches there; none without one.
Graphic* FindTouched(Vec2 point, Object& kept, Object& scene, const Camera& camera);

// The middle of an object on the screen, laid out anew where needed.
Vec2 ScreenPlace(Object& object, const Camera& camera);

}  // namespace engine
