#pragma once
#include "prelude.h"

namespace backend {

// Lets everyone do so much at once, and so much more each second. It guards this process's time, so it counts for
// this process alone.
class Throttle {
 public:
  Throttle(double at_once, double a_second) : at_once_(at_once), a_second_(a_second) {}
  // Whether `who` had something left; then he is charged, also into debt.
  bool Take(const std::string& who, double amount);
  double Owed(const std::string& who);  // the seconds until he owes nothing

 private:
  const double at_once_, a_second_;
  std::mutex mutex_;
  std::unordered_map<std::string, double> paid_at_;  // the second at which he will owe nothing
  double next_sweep_ = 0;
};

// For how many seconds this thread has only waited for others, or made ready what others will use too. Nobody is
// charged for that, or a slow request would cost everybody behind it as much as its sender.
inline thread_local double waited = 0;

// Adds its lifetime to that.
class Waiting {
 public:
  Waiting() = default;
  ~Waiting() { waited = before_ + std::chrono::duration<double>(std::chrono::steady_clock::now() - since_).count(); }
  Waiting(const Waiting&) = delete;

 private:
  const double before_ = waited;
  const std::chrono::steady_clock::time_point since_ = std::chrono::steady_clock::now();
};

}  // namespace backend
