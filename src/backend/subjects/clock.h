#pragma once
#include "backend/subject.h"

namespace backend {

// A machine's date is sometimes wrong: its battery is empty, a year was mistyped. It is doubted here and nowhere else,
// so all others trust what this tells.
//
// A start compares it with the last date that the data knows. Where they lie too far apart, time goes on from the last
// one until the player or the operator has said that the new one is right. From then on a second clock, which nobody
// can set, tells what the date should be. One that leaps away from that counts for nothing until the next start.
//
// All that is stored are moments, and these never go back. Where a date before the last one is right, the calendar goes
// back instead, like that of a traveller into a time zone some days behind: his waits go on, and what he has bought
// lasts as long as before.
class Calendar {
 public:
  explicit Calendar(const Options& options);
  void Open(Context& context);   // what the data knows, which is written only where the service `may_begin`
  void Trust(Context& context);  // the machine's date is right
  void Note(Context& context);   // the last date, once a minute

  Utc Now() const;
  std::chrono::days Back() const { return Get().back; }  // so far has the calendar gone back
  bool HasLeapt() const;                                 // the machine's date, so it doesn't count
  std::optional<DoubtedDate> InDoubt() const { return Get().doubt; }

 private:
  struct State {
    Utc booted_at;  // the machine, by the date that was believed
    std::chrono::days back{0};
    std::chrono::milliseconds most_ahead = std::chrono::milliseconds::max();  // of what the second clock tells
    std::optional<DoubtedDate> doubt = std::nullopt;
  };
  State Get() const;
  Utc Counted(const State& state) const { return state.booted_at + uptime_(); }
  bool Holds(const State& state) const;
  void Follow(std::chrono::days back);  // the machine's date, from which the second clock counts on
  void Set(State state);
  void Keep(Context& context) const;

  const std::function<Utc()> date_;
  const std::function<std::chrono::milliseconds()> uptime_;
  const std::string boot_;
  const Utc built_;
  mutable std::mutex mutex_;
  State state_;
};

}  // namespace backend
