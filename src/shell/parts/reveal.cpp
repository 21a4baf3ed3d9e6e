#include "shell/parts/reveal.h"

#include "engine/motion/flourish.h"
#include "engine/motion/tween.h"
#include "engine/objects/world.h"
#include "shell/on_top.h"
#include "shell/parts/part_texts.h"

using namespace engine;

void Reveal::Follow(Object& result) {
  Scroll* list = result.IsVisible() ? result.GetAbove<Scroll>() : nullptr;
  if (!list || (list_.Get() == list && list->Offset() != list_at_)) return;
  list->ScrollTo(result);
  list_ = list;
  list_at_ = list->Offset();
}

static void Enter(Object& result, Rarity rarity) {
  if (rarity >= Rarity::Legend) Burst(result, GradeColor(rarity));
  if (rarity == Rarity::Epic) Sparkle(result, GradeColor(rarity));
  PlayPrize(rarity);
  Tween::PopIn(result).RealTime().Play();
}

void Reveal::Play(std::vector<Step> steps, std::function<void()> done) {
  Skip();
  steps_ = std::move(steps);
  done_ = std::move(done);
  list_ = nullptr;
  next_ = 0;
  waited_ = 0;
  playing_ = true;
  for (const Step& step : steps_) {
    if (step.object) step.object->alpha = 0;
  }
  skip->object().Show();
}

void Reveal::Frame() {
  if (!playing_) return;
  waited_ += kFrameTime;
  while (next_ < steps_.size() && waited_ >= steps_[next_].delay) {
    waited_ -= steps_[next_].delay;
    ShowNext(true);
  }
  if (next_ == steps_.size()) Finish();
}

void Reveal::Skip() {
  while (next_ < steps_.size()) ShowNext(false);
  Finish();
}

void Reveal::ShowNext(bool with_show) {
  const Step step = std::move(steps_[next_++]);
  if (step.object) {
    if (with_show) Follow(*step.object);
    step.object->alpha = 1;
    Shine(*step.object, step.rarity >= Rarity::Legend, GradeColor(step.rarity));
    if (with_show) Enter(*step.object, step.rarity);
  }
  if (step.shown) step.shown();
}

void Reveal::Finish() {
  if (!std::exchange(playing_, false)) return;
  skip->object().Hide();
  if (const auto done = std::exchange(done_, nullptr)) done();
}

Reveal* SkipButton(Ui& ui, const Box& box) {
  return ui.Part<Reveal>(box, [&](Reveal& reveal) {
    reveal.skip = Ui(ui.Here(), kPartTexts).Button("건너뛰기", theme::kBlue, {.fill = true});
    reveal.skip->OnClick([&reveal] {
      reveal.Skip();
      SecondTap::Window(true);  // he sees first what has come, also where a way out takes the place of this
    });
    reveal.skip->object().Add<WayOut>();
    reveal.skip->object().Hide();
  });
}
