#pragma once
#include "prelude.h"

// What one sender may have of the server at a time. Any thread may use these.
namespace host {

// How much of something each sender holds.
class Holdings {
 public:
  // Whether he now holds no more than `most`.
  bool Change(const std::string& sender, int64_t difference, int64_t most = std::numeric_limits<int64_t>::max()) {
    const std::lock_guard lock(mutex_);
    int64_t& held = held_[sender];
    const bool within = (held += difference) <= most;
    if (held == 0) held_.erase(sender);
    return within;
  }

 private:
  std::mutex mutex_;
  std::unordered_map<std::string, int64_t> held_;
};

// Lets each sender have only so many of something under way; his others wait for these.
class Turns {
 public:
  explicit Turns(int most) : most_(most) {}
  // Each that `begin` begins must be ended. Where too many wait, the first of them is dropped.
  void Begin(const std::string& sender, std::function<void()> begin,
             size_t most_waiting = std::numeric_limits<size_t>::max()) {
    std::function<void()> dropped;
    {
      const std::lock_guard lock(mutex_);
      Own& own = own_[sender];
      if (own.under_way == most_) {
        own.waiting.push_back(std::move(begin));
        if (own.waiting.size() <= most_waiting) return;
        dropped = std::move(own.waiting.front());
        own.waiting.pop_front();
        return;
      }
      ++own.under_way;
    }
    begin();
  }
  void End(const std::string& sender) {
    std::function<void()> next;
    {
      const std::lock_guard lock(mutex_);
      Own& own = own_[sender];
      if (own.waiting.empty()) {
        if (--own.under_way == 0) own_.erase(sender);
        return;
      }
      next = std::move(own.waiting.back());  // who came first may have given up
      own.waiting.pop_back();
    }
    next();
  }

 private:
  struct Own {
    int under_way = 0;
    std::deque<std::function<void()>> waiting;
  };
  const int most_;
  std::mutex mutex_;
  std::unordered_map<std::string, Own> own_;  // by sender
};

}  // namespace host
