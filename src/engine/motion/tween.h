#pragma once
#include "engine/drawing/graphics.h"

namespace engine {

enum class Ease { Linear, In, Out, InOut, OutBack };
float Eased(Ease ease, float share);

// A change over time: of an object's place, size, turn or alpha, of a number or a text, or of anything by a function.
// Several are put after or beside each other. Copies stand for the same one. It begins when it is played, from what the
// object is then, and ends with its object; hiding doesn't stop it.
//
//   Tween::MoveTo(card, {80, 0}, 1).With(Tween::FadeTo(card, 0, 1)).RealTime().AtEnd([=] { … }).Play();
class Tween {
 public:
  Tween(Object& owner, float seconds, std::function<void(float share)> step, Ease ease = Ease::Out);
  static Tween MoveTo(Object& object, Vec2 place, float seconds, Ease ease = Ease::Out);
  static Tween MoveBy(Object& object, Vec2 way, float seconds, Ease ease = Ease::Out);
  static Tween ScaleTo(Object& object, Vec2 scale, float seconds, Ease ease = Ease::Out);
  static Tween TurnTo(Object& object, float degrees, float seconds, Ease ease = Ease::Out);
  static Tween FadeTo(Object& object, float alpha, float seconds, Ease ease = Ease::Linear);
  static Tween Swell(Object& object);                         // for an instant, so that it is noticed
  static Tween PopIn(Object& object, float seconds = 0.25f);  // from nothing, where it waits from now on
  // Turns it over like a card; `turned` changes its face at the moment when only its edge shows.
  static Tween Flip(Object& object, std::function<void()> turned, float seconds = 0.3f);
  static Tween Wobble(Object& object, float degrees, float seconds);  // rocks to and fro, and comes to rest
  static Tween Shake(Object& object, float strength, float seconds);
  static Tween Count(Object& owner, double from, double to, float seconds, std::function<void(double)> show);
  static Tween Type(Text& text, float letters_per_second);

  Tween Then(const Tween& next) const;   // after all that is in it
  Tween With(const Tween& other) const;  // together with the last one
  Tween Delay(float seconds) const;
  Tween Loop(int times = -1, bool back_and_forth = false) const;  // below 0: for ever
  Tween RealTime() const;
  Tween AtEnd(std::function<void()> call) const;

  Tween Play() const;  // goes on, or begins
  void Restart() const;
  void Stop() const;    // as it is now
  void Finish() const;  // as it is at its end, with the call there: for a skip. An endless one only stops.
  bool IsPlaying() const;

 private:
  // From what the object's value is when it begins to `target`, or `by` so much.
  template <typename T>
  static Tween Change(Object& object, T Object::* value, T target, float seconds, Ease ease, bool by = false);
  struct State;
  friend class TweenRunner;
  std::shared_ptr<State> state_;
};

}  // namespace engine
