#pragma once
#include "events/minigames/pad_walker.h"
#include "events/minigames/slimes/slime_run.h"

// The scene "SlimeEvasion": it steps the run, and draws all that falls.
class SlimeScene : public engine::Graphic {
 public:
  SlimeScene();
  void Started() override;
  void Frame() override;
  void Draw(engine::Painter& painter, const engine::Matrix& matrix, float alpha) override;

  SlimeEvasionManager run;
  engine::Part<PadWalker> hero;
  engine::Part<engine::Text> score, time, countdown, gain;

 private:
  using Item = SlimeEvasionManager::Item;
  engine::Routine Play();
  void Celebrate(const Item& item);
  void DrawItem(engine::Painter& painter, const engine::Matrix& matrix, const Item& item) const;

  struct Splat {
    Item item;
    float age = 0;
  };
  std::vector<Splat> splats_;
  bool isCountdown = false;  // it is over
};
