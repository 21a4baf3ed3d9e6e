#include "engine/drawing/studio.h"

namespace engine {
namespace {

constexpr std::chrono::milliseconds kLeastTime{1}, kMostTime{5};  // of a frame
constexpr std::chrono::milliseconds kLate{7};  // from then on a frame needs the rest of its time for its picture
constexpr unsigned kMostHelpers = 3;           // the other cores are left to the frames

}  // namespace

Studio::Studio(Atlas& atlas) : atlas_(atlas) {
  while (helpers_.size() < std::clamp(std::thread::hardware_concurrency() / 2, 1u, kMostHelpers)) {
    helpers_.emplace_back([this](std::stop_token stop) { Help(stop); });
  }
}

void Studio::Help(std::stop_token stop) {
  std::unique_lock lock(mutex_);
  while (ordered_.wait(lock, stop, [this] { return !tasks_.empty(); }) && !stop.stop_requested()) {
    auto task = std::move(tasks_.front());
    tasks_.pop_front();
    lock.unlock();
    task();
    lock.lock();
  }
}

// The frame in which a screen is built has little left, but even the slowest machine gets on.
bool Studio::HasTime() const {
  if (!Hurry::current || spent_ < kLeastTime) return true;
  return spent_ < kMostTime && Steady::now() - Hurry::current->begun < kLate;
}

// What has been finished is kept even if nobody asks for that size again: it stands in for the next.
void Studio::NextFrame() {
  spent_ = {};
  for (auto next = jobs_.begin(); next != jobs_.end() && HasTime();) {
    const auto job = next++;
    if (Hurry::current && job->second.result.wait_for(Steady::duration()) != std::future_status::ready) continue;
    Job done = std::move(jobs_.extract(job).mapped());
    Keep(done.order, [&] { return done.result.get(); });
  }
}

const Atlas::Spot* Studio::Make(const Order& order, std::function<Atlas::Entry()> make) {
  const Atlas::Key key = order.subject | order.size;
  // Where the atlas is too small for a frame, its pictures would be missing in turns. Slow frames are the lesser evil.
  if (!Hurry::current || atlas_.Misses(key)) return &Keep(order, make);
  if (!jobs_.contains(key)) {
    if (!order.slow && HasTime()) return &Keep(order, make);
    if (order.any_thread) {
      const std::lock_guard lock(mutex_);
      jobs_.emplace(key, Job{order, tasks_.emplace_back(std::move(make)).get_future()});
      ordered_.notify_one();
    }
  }
  Hurry::current->left_out = true;
  const auto other = last_size_.find(order.subject);
  return other == last_size_.end() ? nullptr : atlas_.Find(order.subject | other->second);
}

const Atlas::Spot& Studio::Keep(const Order& order, const std::function<Atlas::Entry()>& make) {
  const auto begin = Steady::now();
  const Atlas::Key key = order.subject | order.size;
  const Atlas::Spot& spot = atlas_.Add(key, make());
  last_size_[order.subject] = order.size;
  if (!atlas_.Misses(key)) spent_ += Steady::now() - begin;  // else nothing new would get its turn in such a frame
  return spot;
}

}  // namespace engine
