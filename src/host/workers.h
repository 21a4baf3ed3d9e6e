#pragma once
#include <boost/asio/post.hpp>
#include <boost/asio/thread_pool.hpp>

#include "prelude.h"

namespace host {

// Those who send requests, by what theirs are likely to cost.
enum class Group {
  Modest,     // play, and have lately asked for little
  Busy,       // play, and have asked for more than most
  Strangers,  // aren't signed in yet, and may be thousands
  Demanding,  // ask for much, or for several things at once
};

// The threads that answer requests, one after the other in the order of their turns. However many strangers come at
// once with whatever takes long, they leave some threads to those whose requests are over in a moment.
class Workers {
 public:
  explicit Workers(int threads) : threads_(threads) {
    const int few = std::max(1, std::min(threads, static_cast<int>(std::thread::hardware_concurrency())) / 4);
    for (Queue& queue : queues_) queue.most = few;
    queues_[static_cast<int>(Group::Busy)].most = std::max(1, threads - (3 * few));
    queues_[static_cast<int>(Group::Modest)].most = threads;
  }

  void Post(Group group, std::chrono::steady_clock::time_point turn, std::function<void()> work) {
    {
      const std::lock_guard lock(mutex_);
      queues_[static_cast<int>(group)].waiting.emplace(turn, std::move(work));
    }
    boost::asio::post(threads_, [this] { Work(); });
  }
  void Join() { threads_.join(); }

 private:
  struct Queue {
    int most = 0, running = 0;
    std::multimap<std::chrono::steady_clock::time_point, std::function<void()>> waiting;
  };

  // Goes on as long as there is something that may run: what had to wait for a thread of its kind has none else.
  void Work() {
    std::unique_lock lock(mutex_);
    while (Queue* queue = Next()) {
      ++queue->running;
      auto next = queue->waiting.extract(queue->waiting.begin());
      lock.unlock();
      next.mapped()();
      next = {};
      lock.lock();
      --queue->running;
    }
  }

  Queue* Next() {
    Queue* next = nullptr;
    for (Queue& queue : queues_) {
      const bool may_run = !queue.waiting.empty() && queue.running < queue.most;
      if (may_run && (!next || queue.waiting.begin()->first < next->waiting.begin()->first)) next = &queue;
    }
    return next;
  }

  std::mutex mutex_;
  std::array<Queue, 4> queues_;  // by the groups
  boost::asio::thread_pool threads_;
};

}  // namespace host
