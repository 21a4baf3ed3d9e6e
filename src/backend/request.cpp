#include "backend/request.h"

#include <sys/stat.h>
#include <sys/syscall.h>
#include <sys/timex.h>
#include <unistd.h>

#include "backend/secrets.h"

namespace backend {

std::string ToText(Utc time) {
  const auto day = std::chrono::floor<std::chrono::days>(time);
  const std::chrono::year_month_day date(day);
  const std::chrono::hh_mm_ss clock(time - day);
  std::array<char, 64> text;
  std::snprintf(text.data(), text.size(), "%04d-%02u-%02uT%02d:%02d:%02d.%03dZ", static_cast<int>(date.year()),
                static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()),
                static_cast<int>(clock.hours().count()), static_cast<int>(clock.minutes().count()),
                static_cast<int>(clock.seconds().count()), static_cast<int>(clock.subseconds().count()));
  return text.data();
}

Utc DeviceTime() { return std::chrono::floor<std::chrono::milliseconds>(std::chrono::system_clock::now()); }

bool IsSetByNetwork() {
  timex told{};
  const bool is_set = syscall(SYS_adjtimex, &told) >= 0 && (told.status & STA_UNSYNC) == 0;
  return is_set && std::abs(told.time.tv_sec - std::time(nullptr)) < 60;  // else only this program's date is another
}

std::chrono::milliseconds Uptime() {
  using namespace std::chrono;
  timespec time{};  // asked of the system itself: what fakes a program's date does so in the library's function
  syscall(SYS_clock_gettime, CLOCK_BOOTTIME, &time);
  return duration_cast<milliseconds>(seconds(time.tv_sec) + nanoseconds(time.tv_nsec));
}

std::string BootId() {
  std::string id;
  std::ifstream("/proc/sys/kernel/random/boot_id") >> id;
  return id.empty() ? RandomText() : id;
}

Utc BuiltAt() {
  struct stat program{};
  return stat("/proc/self/exe", &program) == 0 ? Utc(std::chrono::seconds(program.st_mtime)) : Utc();
}

const Json& Answer::Rows() const {
  static const Json none = Json::array();
  const auto rows = body.find("rows");
  return rows == body.end() || !rows->is_array() ? none : *rows;
}

Request Transaction(std::vector<Request> requests) {
  Json parts = Json::array();
  for (Request& request : requests) {
    Json& part = parts.emplace_back(Json{{"operation", request.operation}, {"body", std::move(request.body)}});
    if (!request.id.empty()) part["id"] = std::move(request.id);
  }
  return {"transaction", {{"requests", std::move(parts)}}};
}

}  // namespace backend
