#pragma once
#include "prelude.h"

namespace engine {

void LogHandlerError(const std::exception& error);

// Runs a handler. An error that it throws is logged and ends it alone.
template <typename F>
void Guard(F&& handler) {
  try {
    handler();
  } catch (const std::exception& error) {
    LogHandlerError(error);
  }
}

// Ends what it stands for (a signal's follower, usually) when it is destroyed.
class Connection {
 public:
  Connection() = default;
  explicit Connection(std::shared_ptr<bool> alive) : alive_(std::move(alive)) {}
  Connection(Connection&&) noexcept = default;
  Connection& operator=(Connection&& other) noexcept {
    Leave();
    alive_ = std::move(other.alive_);
    return *this;
  }
  ~Connection() { Leave(); }

  void Leave() {
    if (alive_) *alive_ = false;
    alive_.reset();
  }

 private:
  std::shared_ptr<bool> alive_;
};

// Calls its followers in the order in which they came. It may be followed, left and raised while it is being raised;
// who joins meanwhile is called from the next time on.
template <typename... A>
class Signal {
 public:
  using Handler = std::function<void(const A&...)>;

  Signal() = default;
  Signal(const Signal&) = delete;
  Signal& operator=(const Signal&) = delete;

  [[nodiscard]] Connection Follow(Handler handler) {
    // One that is never raised forgets here who has left, before it takes more memory.
    if (raising_ == 0 && followers_.size() == followers_.capacity()) Forget();
    auto alive = std::make_shared<bool>(true);
    followers_.push_back(std::make_shared<Follower>(alive, std::move(handler)));
    return Connection(std::move(alive));
  }

  void operator()(const A&... arguments) {
    if (followers_.empty()) return;
    ++raising_;
    const size_t count = followers_.size();
    for (size_t i = 0; i < count; ++i) {
      const std::shared_ptr<Follower> follower = followers_[i];
      if (*follower->alive) Guard([&] { follower->handler(arguments...); });
    }
    if (--raising_ == 0) Forget();
  }

  bool HasFollowers() const {
    return std::ranges::any_of(followers_, [](const auto& follower) { return *follower->alive; });
  }

 private:
  struct Follower {
    std::shared_ptr<bool> alive;
    Handler handler;
  };
  void Forget() {
    std::erase_if(followers_, [](const std::shared_ptr<Follower>& follower) { return !*follower->alive; });
  }
  std::vector<std::shared_ptr<Follower>> followers_;
  int raising_ = 0;
};

}  // namespace engine
