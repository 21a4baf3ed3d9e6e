#pragma once
#include "engine/widgets/touch.h"

namespace engine {

// One tap, one deed. What a player does is meant for what he has seen. So a second tap that only a trembling finger
// makes does nothing, and what has come under his finger since the last one that was heard waits for a moment, whether
// he taps there or presses a key. The moment ends at its time, however often he tries.
class SecondTap : public Component {
 public:
  // Whether it is too soon for a tap there, on what lies there now, or without a place for a key that presses this.
  static bool Rests(const TouchTarget* target, std::optional<Vec2> place = {});
  static bool Hears(const TouchTarget* target, std::optional<Vec2> place = {});  // if it doesn't rest
  static bool StillMeans(const TouchTarget* target);                             // what he has pressed and now lets go

  // What he has tapped does something else by now: this says or shows so, or without it whatever lies there.
  static void Changes(const Object* shown = nullptr);
  static void RowsMove(const TouchTarget& list);  // up, as one has gone: wherever he taps there, another lies by now
  static void Window(bool comes);  // or goes, by his tap or by itself: then his finger may be on its way from anywhere

 private:
  static SecondTap& Get();
  struct Tap {
    Ref<const TouchTarget> target;
    std::optional<Vec2> place;
    double since = -1;
    bool repeats = false, leads_out = false;
    Ref<const TouchTarget> moved_list = {};  // since then
  } last_;
};

TouchTarget* TargetAt(Vec2 point);  // that a finger there would press; may be none

// Beside a button: it leads out of a popup, a panel in it or a run, as an × does. What lies below hardly waits then.
struct WayOut : Component {};

// Beside a button: what it does goes on while it is held, so it and its neighbours take taps at any speed.
struct Repeats : Component {};

// Beside a button: it runs each click, and each step of a hold.
struct ClickRunner : Component {
  virtual void Run(const std::function<void()>& step) = 0;
};

}  // namespace engine
