#include "engine/base/log.h"

#include "engine/base/signal.h"

namespace engine {
namespace {

constexpr size_t kLongestLine = 1000, kMostKinds = 100;

std::atomic<int> error_count = 0;
ExpectErrors* expecting = nullptr;
std::mutex mutex;
std::map<std::string, int> times;  // that each error has come

// What a foreign server says may be megabytes long, and steer the player's terminal.
std::string Harmless(std::string_view text) {
  std::ostringstream line;
  line << std::hex;
  for (size_t i = 0; i < std::min(text.size(), kLongestLine); ++i) {
    // Some terminals obey U+0080 to U+009F as well.
    const std::string_view letter = text.substr(i, 2);
    const bool is_pair = letter >= "\u0080" && letter < "\u00A0";
    const auto byte = static_cast<unsigned char>(text[is_pair ? ++i : i]);
    is_pair || std::iscntrl(byte) ? line << '<' << int{byte} << '>' : line << text[i];
  }
  return line.str();
}

}  // namespace

void Log(std::string_view text) {
  static const bool wanted = std::getenv("WAYBLADE_LOG") != nullptr;
  if (!wanted) return;
  const std::scoped_lock lock(mutex);
  std::cerr << Harmless(text) << '\n';
}

void LogError(std::string_view text) {
  const std::scoped_lock lock(mutex);
  if (expecting) {
    expecting->errors.emplace_back(text);
    return;
  }
  ++error_count;
  std::string line = Harmless(text);
  if (times.size() >= kMostKinds && !times.contains(line)) line = "others that are new";
  const int count = ++times[line];
  int told = 1;  // the first, the tenth, the hundredth…
  while (told < count) told *= 10;
  if (told > count) return;
  std::cerr << "error: " + line + (count == 1 ? "" : " (" + std::to_string(count) + " times)") + "\n";
}

int ErrorCount() { return error_count; }

ExpectErrors::ExpectErrors() : outer_(std::exchange(expecting, this)) {}
ExpectErrors::~ExpectErrors() { expecting = outer_; }

void LogHandlerError(const std::exception& error) { LogError(error.what()); }

}  // namespace engine
