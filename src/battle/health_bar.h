#pragma once
#include "engine/widgets/ui.h"

// A bar of health with a paler one behind it, which holds what was lost for a moment before it follows.
class HealthBar : public engine::Component {
 public:
  // A bar in the world, its middle at `place` of `parent`.
  static HealthBar& Make(engine::Object& parent, engine::Vec2 place, const engine::Color& color, float width = 150);

  // A bar on a screen.
  static HealthBar& Make(engine::Ui& ui, const engine::Color& color, const engine::Box& box);

  void Set(float share) { slider->Set(share); }  // from 0 to 1
  void Refill();                                 // both at once

  void WithoutTrail();  // shows only what is there
  engine::Part<engine::Slider> slider, afterSlider;

  void Shown() override;

 private:
  void Fill(engine::Ui& ui, const engine::Color& color, float thick);
  engine::Routine AfterSliderUpdate();
  bool trails_ = true;
};
