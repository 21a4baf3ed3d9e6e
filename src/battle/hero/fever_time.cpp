#include "battle/hero/fever_time.h"

#include "engine/objects/world.h"
#include "engine/widgets/ui.h"
#include "shell/sound_manager.h"

using namespace engine;

FeverTime_Effect& FeverTime_Effect::Make(Object& hero) {
  constexpr Color kEdge = Color::Hex(0xff9a2a, 0.62f), kNone = Color::Hex(0xff9a2a, 0);
  return hero.NewChild<FeverTime_Effect>("fever", [&](Object& canvas, FeverTime_Effect& effect) {
    canvas.SetSpace(Space::Canvas);
    canvas.SetOrder(Layer::Unit, 980);
    canvas.Hide();
    Ui ui(canvas, "CameraUI");
    for (const bool below : {false, true}) {
      effect.glow_[below] = ui.Panel({.top = below ? kNone : kEdge, .bottom = below ? kEdge : kNone},
                                     {.width = kScreen.x, .height = 260, .anchor = {0.5f, below ? 0.6f : 0.f}});
      effect.glow_[below]->touchable = false;
    }
    Text* title = ui.Text("피버타임",
                          {.size = 54,
                           .color = theme::kYellow,
                           .outline = Color::Hex(0xa8260a),
                           .outline_width = 6,
                           .bold = true,
                           .align = Align::Center},
                          {.width = 560, .anchor = {0.5f, 0.25f}});
    effect.title_ = &title->object();
  });
}

void FeverTime_Effect::Start_Effect(float Time) {
  CancelCalls();
  object().Show();
  After(Time, [this] { DesibleFucn(); });
}

void FeverTime_Effect::Shown() { Start(Sound()); }

void FeverTime_Effect::Frame() {
  const auto beat = static_cast<float>(std::abs(std::sin(World::Get().GameTime() * 7)));
  title_->scale = Vec2{1, 1} * (1 + 0.12f * beat);
  for (Panel* glow : glow_) glow->object().alpha = 0.65f + 0.35f * beat;
}

Routine FeverTime_Effect::Sound() {
  while (true) {
    co_await Seconds(0.3);
    SoundManager::Effect_Play(Sword_Sound::피버타임);
  }
}
