#pragma once

namespace engine {

// While one lives, what happens is the player's own doing: his tap or his key is being answered. All else comes by
// itself, so it may neither take nor close what he has in hand.
class ByHand {
 public:
  ByHand() { ++depth_; }
  ~ByHand() { --depth_; }
  ByHand(const ByHand&) = delete;
  ByHand& operator=(const ByHand&) = delete;
  static bool Acts() { return depth_ > 0; }

  // He has moved his finger, his pointer or a key.
  static void Moved();
  static double RestsFor();  // seconds since then
  static bool IsAway();      // for a minute, so nothing waits for him any more

 private:
  static int depth_;
  static double moved_at_;
};

}  // namespace engine
