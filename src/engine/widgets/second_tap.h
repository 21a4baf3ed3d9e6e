#pragma once
#include "engine/widgets/touch.h"

namespace engine {

// One tap, one deed. A player means what he has seen, so after each click that was heard, the next ones rest:
// - On what else lies at the same place, and by a key, for half a second: he can't have seen yet what that is.
// - On the same button, and on a way out unless a window has opened, only as long as a finger trembles.
// - Who goes on tapping there without a pause hasn't looked up. He can't leave a window that his tap has opened, unless
//   a way out has led there, and where it has closed one, he can do nothing but leave the next.
// - A window that has opened by itself takes no tap for a second where he was tapping.
class SecondTap : public Component {
 public:
  // Whether it is too soon for a click on the target at that place, or without a place for a key that presses it.
  static bool Rests(const TouchTarget* target, std::optional<Vec2> place = {});
  // Whether a click that is about to act is heard, since it doesn't rest. From then on it counts as the last.
  static bool Hears(const TouchTarget* target, std::optional<Vec2> place = {});
  static bool StillMeans(const TouchTarget* target);  // whether the press that ends on it has begun there, too

  // The button that he tapped last, or only if it was this one, does something else from now on: he has yet to see it.
  static void Changes(const TouchTarget* tapped = nullptr);
  // A row of the list has gone and the next ones have moved up, so wherever he taps in it, he may mean another.
  static void RowsMove(const TouchTarget& list);
  // A window has opened or closed. If it did so by itself, his finger may be on its way to any place.
  static void Window(bool comes);

 private:
  struct Tap {
    Ref<const TouchTarget> target;
    std::optional<Vec2> place;  // none where something new may lie anywhere
    double since = -1;
    bool repeats = false;         // the target takes taps at any speed
    bool window = false;          // one has opened since
    double tried = -1;            // when he tapped last, heard or not
    std::optional<Vec2> taps_on;  // where he may go on tapping although a window has opened or closed
  } last_;
  static Tap& Last();
};

TouchTarget* TargetAt(Vec2 point);  // that a finger there would press; may be none

// Beside a button: it leads out of a popup, a panel in it or a run, as an × does.
struct WayOut : Component {};

// Beside a button: what it does goes on while it is held, so it and its neighbours take taps at any speed.
struct Repeats : Component {};

// Beside a button: it runs each click, and each step of a hold.
struct ClickRunner : Component {
  virtual void Run(const std::function<void()>& step) = 0;
};

}  // namespace engine
