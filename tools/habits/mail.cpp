#include "social/mail/mail.h"

#include "stand/habit.h"

namespace {

// Receives all his mail, also what his purchases send during a visit.
struct Mail : Habit {
  using Habit::Habit;
  int received = 0;

  void Often() override {
    for (const PostItemClass& mail : WaitingMail()) received += CanReceive(mail) && ReceiveEvent(mail);
  }
  void Report(Json& line) const override { line["mail"] = received; }
};

const HabitEntry kMail(HabitTurn::Claim, MakeHabit<Mail>);

}  // namespace
