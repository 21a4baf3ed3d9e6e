#include "engine/base/log.h"

#include "engine/base/signal.h"

namespace engine {
namespace {
std::atomic<int> error_count = 0;
ExpectErrors* expecting = nullptr;
std::mutex mutex;
}  // namespace

void Log(std::string_view text) {
  static const bool wanted = std::getenv("WAYBLADE_LOG") != nullptr;
  if (!wanted) return;
  const std::scoped_lock lock(mutex);
  std::cerr << text << '\n';
}

void LogError(std::string_view text) {
  const std::scoped_lock lock(mutex);
  if (expecting) {
    expecting->errors.emplace_back(text);
    return;
  }
  ++error_count;
  std::cerr << "error: " << text << '\n';
}

int ErrorCount() { return error_count; }

ExpectErrors::ExpectErrors() : outer_(std::exchange(expecting, this)) {}
ExpectErrors::~ExpectErrors() { expecting = outer_; }

void LogHandlerError(const std::exception& error) { LogError(error.what()); }

}  // namespace engine
