#pragma once
#include "backend/subject.h"

namespace backend {

// The game's time is what has passed, by a clock that nobody can set and that runs on while the machine sleeps. All
// that is stored are moments of it, so a wrong date makes no wait longer and ends nothing.
//
// The machine's date only tells for how long the machine was off, and which day it is: so far ahead of the time is the
// calendar. Many machines start with a wrong one, so it counts once the network has set it, or it has held for two
// minutes. One that lies far off counts when the player or the operator has confirmed it.
class Calendar {
 public:
  explicit Calendar(const Options& options) : options_(options) {}
  void Note(Context& context);   // at the start and once a minute
  void Trust(Context& context);  // the machine's date is right

  Utc Now() const { return Get().booted_at + options_.uptime(); }
  std::chrono::minutes Ahead() const { return Get().ahead; }
  // The date was ahead and has been set right, so what he had for a day to come was today's. Who was already here today
  // before the machine's start has had both.
  bool HasGoneBack() const;
  std::optional<DoubtedDate> InDoubt() const;  // the machine's date, which doesn't count

 private:
  // For how long the machine was off. What its date tells is a guess until the network has set it: one that starts with
  // the time of its last end may get the right one late. What the network adds after that has passed, too: a virtual
  // machine was paused. A new game has missed nothing, whatever its first right date adds.
  enum class TimeOff { Vouched = -1, None, Guessed, Unknown };
  struct State {
    Utc booted_at;  // the machine, by the game's time
    std::chrono::minutes ahead{0};
    TimeOff time_off = TimeOff::Unknown;
    std::chrono::minutes ahead_before{0};  // of the calendar, when the machine was started
    Utc last_date = {};                    // on which he was here before that
    std::chrono::minutes vouched{0};       // how far it was ahead when the network first set the date since
  };
  State Get() const;
  void Set(const State& state);
  void Keep(Context& context) const;
  Utc BootedAt() const { return options_.now() - options_.uptime(); }  // by its date
  std::chrono::milliseconds Missed(const State& state) const { return BootedAt() - state.booted_at - state.ahead; }
  bool IsFar(const State& state) const;
  void Follow(State& state) const;  // the date

  const Options& options_;
  mutable std::mutex mutex_;
  std::optional<State> state_;
  Utc held_ = BootedAt();  // what the date said last, and since when
  std::chrono::milliseconds held_since_{0};
};

}  // namespace backend
