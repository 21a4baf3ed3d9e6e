#pragma once
#include "engine/widgets/ui.h"
#include "shell/parts/grades.h"

// Lets results appear one by one. The screen builds them all first, so that each has its place from the start:
//
//   screen.reveal = SkipButton(ui);
//   …
//   std::vector<Reveal::Step> steps;
//   for (const Gem& gem : drawn) steps.push_back({.object = &AddCell(gem), .rarity = gem.rarity});
//   reveal->Play(std::move(steps), [this] { again->object().Show(); });
//
// It runs in real time and rests while it is hidden. A scroll view around the results follows them, until he moves it.
class Reveal : public engine::Component {
 public:
  struct Step {
    engine::Ref<engine::Object> object;  // unseen until its turn, then it pops in; may be none
    Rarity rarity = Rarity::Common;      // an Epic sparkles; what is rarer bursts in and keeps shining
    float delay = 0.12f;                 // seconds after the one before
    std::function<void()> shown;         // at its turn, also when that is skipped: turns a card, counts a total up
  };
  void Play(std::vector<Step> steps, std::function<void()> done = nullptr);  // what still plays is skipped first
  void Skip();
  bool IsPlaying() const { return playing_; }

  engine::Part<engine::Button> skip;  // seen only while it plays
  void Frame() override;

 private:
  void ShowNext(bool with_show);
  void Follow(engine::Object& result);
  void Finish();
  std::vector<Step> steps_;
  std::function<void()> done_;
  size_t next_ = 0;
  double waited_ = 0;
  engine::Ref<engine::Scroll> list_;  // around the results
  float list_at_ = 0;                 // as it has last followed them
  bool playing_ = false;
};
Reveal* SkipButton(engine::Ui& ui, const engine::Box& box = {.height = 60});
