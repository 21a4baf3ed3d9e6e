/*
 * Plays clips and switches between states by conditions on named parameters. Animate drives it: it
 * first tries the ways that needn't wait for the end, then steps the clip, and at its end tries
 * all ways. Callbacks may switch the state in between, so the code checks after them whether it is
 * still where it was. The flag settled_ saves looking through the ways again until a parameter or
 * the state changes.
 */
#include "engine/motion/animator.h"

#include "engine/objects/world.h"

namespace engine {

void ClipPlayer::Play(const Clip& clip) {
  // Only a pointer is kept, so the clip must outlive its playing.
  clip_ = &clip;
  time_ = 0;
  next_call_ = 0;
  // Tells Step that a call has started a clip, even if it is the same one again.
  ++played_;
  if (clip.pose) clip.pose(0);
}

bool ClipPlayer::Step(double seconds) {
  if (!clip_) return true;
  const uint64_t played = played_;
  bool round_over = false;
  time_ += seconds;
  for (;;) {
    // The small allowance lets a call come on time when summed steps fall just short of it.
    while (next_call_ < clip_->calls.size() && clip_->calls[next_call_].at <= time_ + 1e-6) {
      const auto call = clip_->calls[next_call_++].call;  // a copy, since it may change the clip
      Guard(call);
      if (played != played_) return false;
    }
    // A long step may go through several rounds: with a length of 1, a time of 3.2 makes three and
    // leaves 0.2. A loop without length would never get out, so it stops here.
    if (!clip_->loop || time_ < clip_->length || clip_->length <= 0) break;
    time_ -= clip_->length;
    next_call_ = 0;
    round_over = true;
  }
  if (clip_->pose) clip_->pose(clip_->length > 0 ? std::min(static_cast<float>(time_ / clip_->length), 1.f) : 1);
  // A clip that doesn't loop reports its end at every step from then on, so a way at the end can
  // still open later.
  return clip_->loop ? round_over : time_ >= clip_->length;
}

void Animator::AddState(State state) {
  // An unknown parameter reads as 0, which would stop the clip. A value set earlier is kept.
  if (!state.speed.empty()) parameters_.emplace(state.speed, 1.f);
  states_.push_back(std::move(state));
  settled_ = false;
}

void Animator::AddWay(Way way) {
  ways_.push_back(std::move(way));
  settled_ = false;
}

void Animator::SetFloat(std::string_view name, float value) {
  if (std::exchange(Parameter(name), value) != value) settled_ = false;
}

float& Animator::Parameter(std::string_view name) {
  const auto found = parameters_.find(name);
  return found != parameters_.end() ? found->second : parameters_[std::string(name)];
}

float Animator::Get(std::string_view name) const {
  const auto found = parameters_.find(name);
  return found != parameters_.end() ? found->second : 0;
}

void Animator::SetTrigger(std::string_view name) {
  SetFloat(name, 1);
  // Marks the name as one that TakeWay resets; the value stays 1 until a way that asks for it is
  // taken.
  triggers_.emplace(name);
}

const std::string& Animator::Current() const {
  static const std::string none;
  return states_.empty() ? none : states_[current_].name;
}

const Clip* Animator::CurrentClip() const {
  if (states_.empty() || states_[current_].clips.empty()) return nullptr;
  const State& state = states_[current_];
  const auto variant = state.variant.empty() ? 0 : static_cast<int64_t>(Get(state.variant));
  // With two clips, a variant of 5 gives the second and -3 the first.
  return &state.clips[std::clamp<int64_t>(variant, 0, static_cast<int64_t>(state.clips.size()) - 1)];
}

float Animator::Length() const {
  const Clip* clip = CurrentClip();
  return clip ? clip->length : 0;
}

void Animator::Enter(size_t state) {
  current_ = state;
  settled_ = false;
  if (const Clip* clip = CurrentClip()) player_.Play(*clip);
  // Comes last, as it may itself play another state, which then stands.
  if (states_[state].entered) states_[state].entered();
}

void Animator::Play(std::string_view name) {
  const auto found = std::ranges::find(states_, name, &State::name);
  if (found == states_.end()) return;
  if (states_[current_].left) states_[current_].left();
  Enter(static_cast<size_t>(found - states_.begin()));
}

void Animator::Created() {
  if (!states_.empty()) Enter(0);
}

bool Animator::TakeWay(bool ended) {
  const std::string& current = Current();
  for (const Way& way : ways_) {
    if (way.at_end && !ended) continue;
    // A way without `from` leads from any state. If it has no conditions either, it is skipped in
    // its own target, which it would otherwise enter again and again.
    if (way.from.empty() ? way.conditions.empty() && way.to == current : way.from != current) continue;
    const bool open = std::ranges::all_of(way.conditions, [&](const Condition& condition) {
      return (Get(condition.parameter) != 0) == (condition.is == Condition::Is::On);
    });
    if (!open) continue;
    // Reset before Play, so that a trigger set by the callbacks there isn't lost.
    for (const Condition& condition : way.conditions) {
      if (triggers_.contains(condition.parameter)) SetFloat(condition.parameter, 0);
    }
    Play(way.to);
    return true;
  }
  return false;
}

void Animator::Animate() {
  if (states_.empty()) return;
  if (!settled_ && TakeWay(false)) return;
  // Set before the step, since calls in the clip may change parameters and clear it again.
  settled_ = true;
  const State& state = states_[current_];
  const float speed = state.speed.empty() ? 1 : Get(state.speed);
  const size_t before = current_;
  const bool ended = player_.Step(World::Get().DeltaTime() * static_cast<double>(speed));
  if (current_ != before) return;
  if (state.updated) state.updated();
  if (current_ == before && ended) TakeWay(true);
}

}  // namespace engine
