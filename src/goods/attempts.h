#pragma once
#include "goods/reword.h"

enum class AttemptResult { Success, Failure, Promotion };  // a breakthrough counts as a promotion

// What one press of several attempts brought and cost. The action that makes it needs no screen:
//
//   AttemptRun run;
//   while (std::ssize(run.results) < count && !AtMax() && run.Pay(NextPrice())) run.results.push_back(Roll());
//
// It stands in the `change` of a PaidAction, which checks, logs, and saves the tables of the goods too when given them,
// and whose `at_most` is MostOf the attempts.
struct AttemptRun {
  std::vector<AttemptResult> results;  // none: the press was refused
  std::vector<_Reword_Item> spent;     // one total a kind

  // Spends the price and adds it to the totals, if the player has that much. Saves nothing.
  bool Pay(const _Reword_Item& listed);
};

struct NextAttempt {
  _Reword_Item price;
  bool sure = false;  // it can't fail, and so is paid only once
};
// The most that so many attempts can cost, one sum a kind, whichever of them fail. `next` tells of the attempt after so
// many successes; none where the way ends.
std::vector<_Reword_Item> MostOf(int count, const std::function<std::optional<NextAttempt>(int successes)>& next);
