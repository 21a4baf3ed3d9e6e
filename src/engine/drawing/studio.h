#pragma once
#include <condition_variable>
#include <future>

#include "engine/drawing/atlas.h"

namespace engine {

// While one lives, a frame doesn't wait for letters and pictures that take long to make: it shows them in another size
// or not at all, and a later frame has them. Without one every frame is whole.
class Hurry {
 public:
  using Steady = std::chrono::steady_clock;

  explicit Hurry(Steady::time_point frame_begun = Steady::now()) : begun(frame_begun) { current = this; }
  ~Hurry() { current = nullptr; }
  Hurry(const Hurry&) = delete;

  const Steady::time_point begun;
  bool left_out = false;  // something is still to come
  static inline Hurry* current = nullptr;
};

// Makes what the atlas lacks: in a hurry only for a few milliseconds a frame, and the rest on other threads or later.
class Studio {
 public:
  struct Order {
    Atlas::Key subject;  // the same for all its sizes, and without the lowest kSizeBits
    Atlas::Key size;
    Atlas::Wrap wrap{false, false};
    bool any_thread = false;  // may make it
    bool slow = false;        // too much for any frame
  };
  static constexpr int kSizeBits = 20;

  explicit Studio(Atlas& atlas);

  // `make` returns a Stamp. None only in a hurry.
  const Atlas::Spot* Get(const Order& order, const auto& make) {
    const Atlas::Spot* known = atlas_.Find(order.subject | order.size);
    return known ? known : Make(order, [make, wrap = order.wrap] { return Atlas::Entry(make(), wrap); });
  }
  void NextFrame();

 private:
  using Steady = Hurry::Steady;
  struct Job {
    Order order;
    std::future<Atlas::Entry> result;
  };

  const Atlas::Spot* Make(const Order& order, std::function<Atlas::Entry()> make);
  const Atlas::Spot& Keep(const Order& order, const std::function<Atlas::Entry()>& make);
  bool HasTime() const;
  void Help(std::stop_token stop);

  Atlas& atlas_;
  Steady::duration spent_{};  // in this frame
  std::map<Atlas::Key, Job> jobs_;
  std::unordered_map<Atlas::Key, Atlas::Key> last_size_;  // by subject

  std::mutex mutex_;  // for the tasks
  std::condition_variable_any ordered_;
  std::deque<std::packaged_task<Atlas::Entry()>> tasks_;
  std::vector<std::jthread> helpers_;  // last, so that they end first
};

}  // namespace engine
