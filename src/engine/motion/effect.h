#pragma once
#include "engine/drawing/graphics.h"

namespace engine {

// What an effect throws out: sparks, smoke, coins, rings.
struct EffectLook {
  Picture picture;
  int count = 12;
  float seconds = 0;               // over which they come; 0 all at once
  float life = 0.6f;               // of each
  float speed = 3;                 // units a second, from half of it to all
  float angle = 90, spread = 360;  // degrees; 90 is up
  float gravity = 0;               // units a second, each second
  float size = 0.4f, end_size = 0.1f;
  float spin = 0;  // degrees a second
  Color color, end_color{1, 1, 1, 0};
  float area = 0;  // how far from the middle they begin
  bool loop = false;
};

// A short burst or a lasting stream of small pictures. Where each of them is follows from its number and the time
// alone, so an effect costs nothing while nobody looks. On a screen it comes from the middle of its object's rectangle,
// and counts in the screen's units and in real time; flourish.h has the usual ones.
class Effect : public Graphic {
 public:
  explicit Effect(std::vector<EffectLook> looks, bool plays_when_shown = true)
      : looks_(std::move(looks)), plays_when_shown_(plays_when_shown) {}
  explicit Effect(const EffectLook& look, bool plays_when_shown = true) : Effect(std::vector{look}, plays_when_shown) {}

  void Play();  // from the start, with the effects below it
  void PlayAt(Vec2 world_position);
  void Stop();  // what flies already flies on
  bool IsPlaying() const;
  float Length() const;  // until the last is gone
  Color color;           // over everything it throws out
  float speed = 1;       // of its time

  void Shown() override;
  void Draw(Painter& painter, const Matrix& matrix, float alpha) override;

 private:
  double Now() const;
  double Age() const;
  std::vector<EffectLook> looks_;
  double start_ = -1, stop_ = -1;
  uint32_t seed_ = 0;
  bool plays_when_shown_;
};

}  // namespace engine
