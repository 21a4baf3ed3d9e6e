#include "battle/health_bar.h"

#include "shell/labels.h"

using namespace engine;

HealthBar& HealthBar::Make(Object& parent, Vec2 place, const Color& color, float width) {
  constexpr float kThick = 18;
  return parent.NewChild<HealthBar>("bar", [&](Object& object, HealthBar& bar) {
    object.position = place;
    object.SetSpace(Space::Screen);
    if (parent.HasOrder()) {
      object.SetOrder(Layer::Ground, -1);  // behind him, whose leaps would take his face past it
    } else {
      object.SetOrder(Layer::Unit, 1001);  // above the damage numbers
    }
    object.Add<KeptClear>(Vec2{width, kThick});
    Ui ui(object, {});
    ui.Set({.width = width, .height = kThick});
    bar.Fill(ui, color, kThick);
  });
}

HealthBar& HealthBar::Make(Ui& ui, const Color& color, const Box& box) {
  return *ui.Part<HealthBar>(box, [&](HealthBar& bar) { bar.Fill(ui, color, box.height); });
}

void HealthBar::Fill(Ui& ui, const Color& color, float thick) {
  afterSlider = ui.Bar(Lerp(color, theme::kWhite, 0.75f), {.height = thick, .fill = true});
  slider = ui.Bar(color, {.height = thick, .fill = true});
  slider->object().Get<Panel>()->look = theme::kClear;
  Refill();
}

void HealthBar::Refill() {
  slider->Set(slider->Max());
  if (trails_) afterSlider->Set(afterSlider->Max());
}

void HealthBar::WithoutTrail() {
  trails_ = false;
  afterSlider->Set(0);
}

void HealthBar::Shown() {
  if (trails_) Start(AfterSliderUpdate());
}

Routine HealthBar::AfterSliderUpdate() {
  constexpr float kTooFar = 0.1f, kThere = 0.01f;
  while (true) {
    if (afterSlider->Value() < slider->Value()) afterSlider->Set(slider->Value());
    co_await RealSeconds(0.5);
    if (afterSlider->Value() <= slider->Value() + kTooFar) continue;
    for (float share = 0.05f; slider->Value() < afterSlider->Value() - kThere; share += 0.05f) {
      afterSlider->Set(std::lerp(afterSlider->Value(), slider->Value(), std::min(share, 1.f)));
      co_await RealSeconds(0.03);
    }
    afterSlider->Set(slider->Value());
  }
}
