// A program that is started with this in LD_PRELOAD has a clock that is CLOCK_DAYS_AHEAD, which may be negative.
#include <sys/syscall.h>
#include <unistd.h>

#include <cstdlib>
#include <ctime>

extern "C" int clock_gettime(clockid_t clock, timespec* time) noexcept {
  constexpr long kDay = 86400;
  const long failed = syscall(SYS_clock_gettime, clock, time);
  const char* days = std::getenv("CLOCK_DAYS_AHEAD");
  if (failed == 0 && clock == CLOCK_REALTIME && days) time->tv_sec += std::atol(days) * kDay;
  return static_cast<int>(failed);
}
