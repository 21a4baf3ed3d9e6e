#include "backend/throttle.h"

namespace backend {

static double Now() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

double Throttle::Owed(const std::string& who) {
  const std::lock_guard lock(mutex_);
  const auto debt = paid_at_.find(who);
  return debt == paid_at_.end() ? 0 : std::max(0., debt->second - Now());
}

bool Throttle::Take(const std::string& who, double amount) {
  constexpr double kBetweenSweeps = 60;
  const double now = Now();
  const std::lock_guard lock(mutex_);
  if (now >= next_sweep_) {
    std::erase_if(paid_at_, [now](const auto& debt) { return debt.second <= now; });
    next_sweep_ = now + kBetweenSweeps;
  }
  double& paid_at = paid_at_[who];
  paid_at = std::max(paid_at, now);
  if ((paid_at - now) * a_second_ >= at_once_) return false;
  paid_at += amount / a_second_;
  return true;
}

}  // namespace backend
