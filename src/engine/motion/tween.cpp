/*
 * Builds changes over time and plays them. A Tween is a handle to a shared State with a list of
 * pieces; Then and With copy the pieces of another tween into it, shifted in time. Play hands the
 * State to the one TweenRunner, which advances it each frame until it is over, stopped or without
 * its owner. A piece reads its starting value only when its time first comes, and Reset makes it
 * read that again.
 */
#include "engine/motion/tween.h"

#include "engine/objects/world.h"

namespace engine {

float Eased(Ease ease, float t) {
  switch (ease) {
    case Ease::Linear:
      return t;
    case Ease::In:
      return t * t;
    case Ease::Out:
      return t * (2 - t);
    case Ease::InOut:
      return t * t * (3 - 2 * t);
    case Ease::OutBack:
      // Overshoots before it settles: 0 at 0, about 1.1 at 0.6, and 1 at 1. Whatever is driven by
      // it must bear a share above 1.
      return 1 + 2.7f * (t - 1) * (t - 1) * (t - 1) + 1.7f * (t - 1) * (t - 1);
  }
  return t;
}

struct Tween::State {
  // `start` counts from the beginning of a round, without the delay. An empty `step` means that
  // the piece hasn't begun.
  struct Piece {
    Ref<Object> owner;
    float start, seconds;
    Ease ease;
    std::function<std::function<void(float)>()> begin;  // reads where it starts from
    std::function<void(float)> step;
  };
  Ref<Object> owner;
  std::vector<Piece> pieces;
  // `length` is one round without the delay, and `last_start` is where With puts the next piece.
  float length = 0, last_start = 0, delay = 0;
  int loops = 1;
  bool back_and_forth = false, real_time = false, playing = false;
  double time = 0;
  std::function<void()> at_end;

  void Reset() {
    time = 0;
    for (Piece& piece : pieces) piece.step = nullptr;
  }

  // Brings everything to the current moment; false once it has ended.
  bool Advance(double seconds) {
    time += seconds;
    const double inside = time - delay;
    if (inside < 0) return true;
    // Without a length there is nothing to divide by; the huge number ends any finite count of
    // loops at once.
    const double rounds = length > 0 ? inside / length : 1e9;
    // The small tolerance keeps rounding in the summed frame times from costing an extra frame.
    const bool over = loops >= 0 && rounds >= loops - 1e-6;
    // At the end it lands exactly on the length, however far the last frame went past it.
    double at = over ? length : std::fmod(inside, length);
    const auto round = static_cast<int64_t>(over ? loops - 1 : rounds);
    // Odd rounds run backwards: with a length of 1, the moment 1.25 is in round 1 and becomes
    // 0.75. Two loops there and back thus end at the start.
    if (back_and_forth && round % 2 == 1) at = length - at;
    // After a round, or on the way back, what comes later is again as it was before it.
    for (Piece& piece : pieces | std::views::reverse) {
      // Going from the last piece to the first lets the earliest one on the same value have the
      // final word.
      if (piece.owner && piece.step && at < piece.start) piece.step(Eased(piece.ease, 0));
    }
    for (Piece& piece : pieces) {
      if (!piece.owner || at < piece.start) continue;
      // The pieces before it have already been brought to this moment, even if one frame jumped
      // past their end. So a MoveBy after a MoveTo starts from where that one arrived.
      if (!piece.step) piece.step = piece.begin();
      const double share = piece.seconds > 0 ? (at - piece.start) / piece.seconds : 1;
      piece.step(Eased(piece.ease, std::clamp(static_cast<float>(share), 0.f, 1.f)));
    }
    return !over;
  }
};

// Moves all tweens on, once a frame.
class TweenRunner : public Component {
 public:
  static TweenRunner& Get() {
    World& world = World::Get();
    if (TweenRunner* runner = world.Kept().Get<TweenRunner>()) return *runner;
    return world.Kept().Add<TweenRunner>();
  }

  void Add(std::shared_ptr<Tween::State> tween) {
    // Playing a tween that already runs must not list it twice, or it would advance twice a frame.
    if (std::ranges::find(playing_, tween) == playing_.end()) playing_.push_back(std::move(tween));
  }

  void Animate() override {
    // Steps and calls may play further tweens, which grows the list. Those wait for the next
    // frame, and going by index survives the list being moved in memory.
    const size_t count = playing_.size();
    for (size_t i = 0; i < count; ++i) {
      // A copy of the pointer, so the state outlives whatever its own steps do.
      const std::shared_ptr<Tween::State> tween = playing_[i];
      if (!tween->owner) tween->playing = false;
      if (!tween->playing) continue;
      try {
        if (tween->Advance(tween->real_time ? kFrameTime : World::Get().DeltaTime())) continue;
        tween->playing = false;
        // Stopped and reset before the call, so that the call can play the same tween again from
        // its beginning. Then `playing` is true once more and it stays in the list.
        tween->Reset();
        if (const auto call = tween->at_end) call();
      } catch (const std::exception& error) {
        // An error ends only this tween; the others still move in this frame.
        tween->playing = false;
        LogHandlerError(error);
      }
    }
    std::erase_if(playing_, [](const auto& tween) { return !tween->playing; });
  }

 private:
  std::vector<std::shared_ptr<Tween::State>> playing_;
};

Tween::Tween(Object& owner, float seconds, std::function<void(float)> step, Ease ease)
    : state_(std::make_shared<State>()) {
  state_->owner = &owner;
  state_->length = seconds;
  // Each beginning gets a fresh copy of the step, so one that changes its own captures starts
  // clean after a Reset.
  state_->pieces.push_back({&owner, 0, seconds, ease, [step = std::move(step)] { return step; }, nullptr});
}

template <typename T>
Tween Tween::Change(Object& object, T Object::* value, T target, float seconds, Ease ease, bool by) {
  Tween tween(object, seconds, nullptr, ease);
  // `now` refers to the object's own field, while `from` copies its value when the piece begins.
  // Advance skips pieces whose owner is gone, so the reference isn't used after that.
  tween.state_->pieces[0].begin = [=, &now = object.*value] {
    return [&now, from = now, to = by ? now + target : target](float share) {
      if constexpr (std::is_same_v<T, float>) {
        now = std::lerp(from, to, share);
      } else {
        now = Lerp(from, to, share);
      }
    };
  };
  return tween;
}

Tween Tween::MoveTo(Object& object, Vec2 place, float seconds, Ease ease) {
  return Change(object, &Object::position, place, seconds, ease);
}
Tween Tween::MoveBy(Object& object, Vec2 way, float seconds, Ease ease) {
  return Change(object, &Object::position, way, seconds, ease, true);
}
Tween Tween::ScaleTo(Object& object, Vec2 scale, float seconds, Ease ease) {
  return Change(object, &Object::scale, scale, seconds, ease);
}
Tween Tween::TurnTo(Object& object, float degrees, float seconds, Ease ease) {
  return Change(object, &Object::rotation, degrees, seconds, ease);
}
Tween Tween::FadeTo(Object& object, float alpha, float seconds, Ease ease) {
  return Change(object, &Object::alpha, alpha, seconds, ease);
}
Tween Tween::Swell(Object& object) {
  return Tween(object, 0.25f, [&object](float share) { object.scale = Vec2{1, 1} * std::lerp(1.35f, 1.f, share); });
}
Tween Tween::PopIn(Object& object, float seconds) {
  // Set when the tween is made, not when it is played, so the object stays unseen through a delay.
  object.scale = {0, 0};
  return Tween(object, seconds, [&object](float share) { object.scale = Vec2{1, 1} * share; }, Ease::OutBack);
}
Tween Tween::Flip(Object& object, std::function<void()> turned, float seconds) {
  Tween tween(object, seconds, nullptr, Ease::InOut);
  tween.state_->pieces[0].begin = [&object, turned = std::move(turned)] {
    return [&object, turn = turned](float share) mutable {
      object.scale.x = std::abs(1 - 2 * share);
      // Emptied before it is called, so the face changes once for each beginning, also when a
      // frame jumps over the exact middle.
      if (share >= 0.5f && turn) std::exchange(turn, nullptr)();
    };
  };
  return tween;
}
Tween Tween::Wobble(Object& object, float degrees, float seconds) {
  // The share is turned back into seconds, so the pace is about 4.5 swings a second whatever the
  // length.
  constexpr float kSwing = 28;  // radians a second
  return Tween(
      object, seconds,
      [=, &object](float share) { object.rotation = degrees * std::sin(share * seconds * kSwing) * (1 - share); },
      Ease::Linear);
}
Tween Tween::Shake(Object& object, float strength, float seconds) {
  Tween tween(object, seconds, nullptr, Ease::Linear);
  tween.state_->pieces[0].begin = [&object, strength] {
    return [&object, strength, from = object.position](float share) {
      // Two different rates keep it from shaking along one line. The strength fades to nothing,
      // which leaves the object exactly at `from`.
      object.position = from + Vec2{std::sin(share * 60), std::sin(share * 83)} * (strength * (1 - share));
    };
  };
  return tween;
}
Tween Tween::Count(Object& owner, double from, double to, float seconds, std::function<void(double)> show) {
  return Tween(owner, seconds, [=](float share) { show(std::lerp(from, to, share)); });
}
Tween Tween::Type(Text& text, float letters_per_second) {
  // Counted here, so the text must be set before. 40 letters at 20 a second take 2 seconds.
  const int letters = text.Letters();
  return Tween(
      text.object(), static_cast<float>(letters) / letters_per_second,
      [&text, letters](float share) {
        text.ShowLetters(share < 1 ? static_cast<int>(share * static_cast<float>(letters)) : -1);
      },
      Ease::Linear);
}

Tween Tween::Then(const Tween& next) const {
  // Only the delay, pieces and length of `next` are taken, not its loops or its call at the end.
  // After 1 second, one of 0.5 with a delay of 0.2 starts at 1.2, and the length becomes 1.7.
  state_->last_start = state_->length + next.state_->delay;
  for (State::Piece piece : next.state_->pieces) {
    piece.start += state_->last_start;
    state_->pieces.push_back(std::move(piece));
  }
  state_->length = state_->last_start + next.state_->length;
  return *this;
}
Tween Tween::With(const Tween& other) const {
  // Counts from the start of what was added last by Then, or from 0 if there was none.
  const float start = state_->last_start + other.state_->delay;
  for (State::Piece piece : other.state_->pieces) {
    piece.start += start;
    state_->pieces.push_back(std::move(piece));
  }
  state_->length = std::max(state_->length, start + other.state_->length);
  return *this;
}
Tween Tween::Delay(float seconds) const {
  state_->delay = seconds;
  return *this;
}
Tween Tween::Loop(int times, bool back_and_forth) const {
  state_->loops = times;
  state_->back_and_forth = back_and_forth;
  return *this;
}
Tween Tween::RealTime() const {
  state_->real_time = true;
  return *this;
}
Tween Tween::AtEnd(std::function<void()> call) const {
  state_->at_end = std::move(call);
  return *this;
}

Tween Tween::Play() const {
  state_->playing = true;
  TweenRunner::Get().Add(state_);
  return *this;
}
void Tween::Restart() const {
  state_->Reset();
  Play();
}
void Tween::Stop() const {
  state_->playing = false;
  state_->Reset();
}
void Tween::Finish() const {
  if (!IsPlaying()) return;
  const Tween self = *this;  // its steps may drop the caller's copy
  State& state = *self.state_;
  if (state.loops < 0) return Stop();
  // More than the whole run, however much has passed already: a delay of 0.5 and two loops of 1
  // second give 3.5.
  state.Advance(state.delay + state.length * static_cast<float>(state.loops) + 1);
  // Stopped before the call, which may play it again.
  self.Stop();
  if (const auto call = state.at_end) call();
}
bool Tween::IsPlaying() const { return state_->playing && state_->owner; }

}  // namespace engine
