#include "backend/throttle.h"

namespace backend {

bool Throttle::Take(const std::string& who, double amount) {
  constexpr double kBetweenSweeps = 60;
  const double now = std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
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
