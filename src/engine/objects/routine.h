#pragma once
#include "prelude.h"

namespace engine {

class Component;

// What a routine waits for.
struct NextFrame {};
struct Seconds {  // of game time
  double seconds;
};
struct RealSeconds {  // also while the game is stopped or the app sleeps
  double seconds;
};
struct Until {  // tested at once and then every frame
  std::function<bool()> condition;
};

// A piece of a component's work that goes on over several frames:
//
//   Routine Countdown() {
//     for (int left = 3; left > 0; --left) {
//       label->Set("{0}", left);
//       co_await Seconds(1);
//     }
//   }
//   …
//   Start(Countdown());
//
// Its arguments must be values, since they outlive the call.
class Routine {
 public:
  struct Run;
  struct promise_type {
    Run* run = nullptr;
    std::exception_ptr error;

    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }

    struct Wait {
      bool ready = false;
      Run* run = nullptr;
      bool await_ready() const noexcept { return ready; }
      void await_suspend(std::coroutine_handle<>) const noexcept {}
      void await_resume() const;  // throws on what a called routine or a condition threw
    };
    Wait await_transform(NextFrame);
    Wait await_transform(Seconds wait);
    Wait await_transform(RealSeconds wait);
    Wait await_transform(Until wait);
    Wait await_transform(Routine routine);  // runs it to its end
  };

  Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
  Routine& operator=(Routine&&) = delete;
  ~Routine() {
    if (handle_) handle_.destroy();
  }

  // A started routine: asked and stopped at any time, also after its end or by itself.
  class Handle {
   public:
    Handle() = default;
    bool Running() const;
    void Stop();

   private:
    friend class World;
    explicit Handle(std::shared_ptr<Run> run) : run_(std::move(run)) {}
    std::weak_ptr<Run> run_;
  };

 private:
  friend class World;
  explicit Routine(std::coroutine_handle<promise_type> handle) : handle_(handle) {}
  std::coroutine_handle<promise_type> handle_;
};

}  // namespace engine
