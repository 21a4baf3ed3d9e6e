#include "host/log.h"

#include "backend/request.h"

namespace host {
namespace {

constexpr int kLinesOfAKind = 5;

std::mutex mutex;
std::map<std::string, int> told;  // since the last sum, by kind

}  // namespace

void Tell(std::string_view line) {
  std::cerr.clear();  // a log on a disk that was full would stay silent
  std::cerr << backend::ToText(backend::DeviceTime()).append(" ").append(line) + "\n";
}

void TellSome(const std::string& kind, const std::function<std::string()>& more) {
  {
    const std::lock_guard lock(mutex);
    if (++told[kind] > kLinesOfAKind) return;
  }
  Tell(more ? kind + " " + more() : kind);
}

void SumUp() {
  const std::lock_guard lock(mutex);
  for (const auto& [kind, times] : std::exchange(told, {})) {
    if (times > kLinesOfAKind) Tell(std::to_string(times - kLinesOfAKind) + " more: " + kind);
  }
}

}  // namespace host
