/*
 * Drives components and their routines through one world, frame by frame. `Frame` moves the clocks
 * on, runs the steps, due calls and routines, and only then buries what was destroyed and changes
 * the scene. `Show` enters a component into the step lists; `Hide` takes it out and stops its
 * routines. Handlers may show, hide, start or destroy things in the middle of this, so the lists
 * they may change are walked by index up to a count taken beforehand, or swapped out first.
 */
#include "engine/objects/world.h"

#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/objects/standstill.h"
#include "engine/objects/template.h"
#include "engine/widgets/by_hand.h"
#include "engine/widgets/layout.h"

namespace engine {

// One started routine with those it has called: the back of `stack` is the innermost and the one
// to resume. It owns these coroutines, and destroys a called one before its caller, whose locals
// it may refer to.
struct Routine::Run {
  ~Run() {
    while (!stack.empty()) {
      stack.back().destroy();
      stack.pop_back();
    }
  }

  Ref<Component> owner;
  std::shared_ptr<void> kept;
  std::vector<std::coroutine_handle<promise_type>> stack;
  std::coroutine_handle<promise_type> called;  // by the running one, which waits for it
  std::exception_ptr error;                    // of the called one, or of the condition
  std::variant<NextFrame, Seconds, RealSeconds, Until> wait;
  double due = 0;
  // The frame of its last pause; `RunRoutines` passes it over in that same frame, so that
  // `NextFrame` really waits.
  uint64_t frame = 0;
  bool running = false, stopped = false;
};

void Routine::promise_type::Wait::await_resume() const {
  if (run && run->error) std::rethrow_exception(std::exchange(run->error, nullptr));
}
Routine::promise_type::Wait Routine::promise_type::await_transform(NextFrame wait) {
  run->wait = wait;
  return {};
}
Routine::promise_type::Wait Routine::promise_type::await_transform(Seconds wait) {
  run->wait = wait;
  run->due = World::Get().GameTime() + wait.seconds;
  return {};
}
Routine::promise_type::Wait Routine::promise_type::await_transform(RealSeconds wait) {
  run->wait = wait;
  run->due = World::Get().clock().Seconds() + wait.seconds;
  return {};
}
Routine::promise_type::Wait Routine::promise_type::await_transform(Until wait) {
  if (wait.condition()) return {.ready = true};
  run->wait = std::move(wait);
  return {.run = run};
}
Routine::promise_type::Wait Routine::promise_type::await_transform(Routine routine) {
  // Taking the handle out keeps the argument's destructor from destroying the coroutine. `Resume`
  // puts it on the stack once the caller has paused.
  run->called = std::exchange(routine.handle_, nullptr);
  return {.run = run};
}

bool Routine::Handle::Running() const {
  const auto run = run_.lock();
  return run && !run->stopped;
}

void Routine::Handle::Stop() {
  // Only a mark, since the routine may be stopping itself: it still runs on to its next wait, and
  // its coroutine is destroyed later with the `Run`.
  if (const auto run = run_.lock()) run->stopped = true;
}

// ---

void StepList::Add(Component& component) {
  if (component.step_places_[kind_] >= 0 || component.unused_steps_ & 1 << kind_) return;
  component.step_places_[kind_] = static_cast<int>(components_.size());
  components_.push_back(&component);
}

void StepList::Remove(Component& component) {
  int& place = component.step_places_[kind_];
  if (place < 0) return;
  // A hole instead of an erasure keeps the places of the others right, also for a `Run` that is in
  // the middle of the list.
  components_[place] = nullptr;
  place = -1;
  ++holes_;
}

void StepList::Run(void (Component::*step)()) {
  ++running_;
  const size_t count = components_.size();  // what joins meanwhile takes part from the next time on
  for (size_t i = 0; i < count; ++i) {
    Component* component = components_[i];
    if (!component || component->Gone() || !component->started_) continue;
    Guard([&] { (component->*step)(); });
    if (component->unused_steps_ & 1 << kind_) Remove(*component);
  }
  // Runs may be nested, and only the outermost closes the holes. With a component, a hole and
  // another component, the last moves from place 2 to 1 and has its place corrected below.
  if (--running_ > 0 || holes_ == 0) return;
  std::erase(components_, nullptr);
  holes_ = 0;
  for (size_t i = 0; i < components_.size(); ++i) components_[i]->step_places_[kind_] = static_cast<int>(i);
}

// ---

static World* current = nullptr;

World::World(Clock& clock) : clock_(clock) {
  if (current) throw std::logic_error("there is a world already");
  current = this;
  for (std::unique_ptr<Object>* root : {&kept_, &scene_}) {
    *root = std::make_unique<Object>();
    (*root)->visible_ = true;
  }
  // It has just been started.
  device::StayOn();
  ByHand::Moved();
}

// `current` is cleared last, since handlers and coroutine locals that end here may still ask for
// the world.
World::~World() {
  for (Object* root : {scene_.get(), kept_.get()}) root->DestroyChildren();
  Guard([&] { BuryTheDead(); });
  routines_.clear();
  scene_.reset();
  kept_.reset();
  current = nullptr;
}

World& World::Get() {
  if (!current) throw std::logic_error("there is no world");
  return *current;
}

bool World::Exists() { return current != nullptr; }

void World::Show(Component& component) {
  if (component.shown_ || !component.enabled_ || !component.object_->visible_ || component.Gone()) return;
  // Set until `Shown` is due. A `Hide` in between finds it and leaves out `Hidden`, which has no
  // `Shown` to answer. It also lets `Created` start routines.
  component.arrives_ = true;
  if (!component.created_) {
    component.created_ = true;
    Guard([&] { component.Created(); });
    if (component.shown_) return;
    if (!component.enabled_ || !component.object_->visible_ || component.Gone()) {
      component.arrives_ = false;
      return StopRoutines(component);
    }
  }
  component.shown_ = true;
  for (StepList* steps : {&fixed_, &frame_, &animate_, &late_}) steps->Add(component);
  if (!component.started_) to_start_.push_back(&component);
  for (const auto& follow : component.follows_) {
    Connection connection = follow();
    if (!component.arrives_) return;  // its handler has hidden the component, and perhaps shown it again
    component.while_shown_.push_back(std::move(connection));
  }
  component.arrives_ = false;
  Guard([&] { component.Shown(); });
}

void World::Hide(Component& component) {
  if (!component.shown_) return;
  component.shown_ = false;
  for (StepList* steps : {&fixed_, &frame_, &animate_, &late_}) steps->Remove(component);
  std::erase(to_start_, &component);
  component.while_shown_.clear();
  StopRoutines(component);
  if (std::exchange(component.arrives_, false)) return;
  Guard([&] { component.Hidden(); });
}

void World::StartNew() {
  while (!to_start_.empty()) {
    // Swapped out because `Started` may show more components, which then get their turn in the
    // next round. Each is tested again, as one before it may have hidden or destroyed it.
    const std::vector<Component*> starting = std::exchange(to_start_, {});
    for (Component* component : starting) {
      if (component->started_ || !component->shown_ || component->Gone()) continue;
      component->started_ = true;
      Guard([&] { component->Started(); });
    }
  }
}

Routine::Handle World::StartRoutine(Component& owner, Routine routine, std::shared_ptr<void> kept) {
  auto run = std::make_shared<Routine::Run>();
  run->owner = &owner;
  run->kept = std::move(kept);
  run->stack.push_back(std::exchange(routine.handle_, nullptr));
  run->stopped = !owner.shown_ && !owner.arrives_;
  if (run->stopped) return Routine::Handle(run);
  // Listed before its first stretch, so that hiding the owner during it finds and stops the run.
  routines_.push_back(run);
  Resume(run);
  return Routine::Handle(run);
}

void World::StopRoutines(const Component& owner) {
  for (const auto& run : routines_) {
    if (run->owner == &owner || !run->owner) run->stopped = true;
  }
}

// Runs until the innermost routine waits or the whole has ended or been stopped. If one routine
// calls another that waits, both stay on the stack; when the called one ends, its caller goes on
// within the same call and gets its error, if there is one.
void World::Resume(const std::shared_ptr<Routine::Run>& run) {
  run->running = true;
  while (!run->stopped) {
    const auto top = run->stack.back();
    top.promise().run = run.get();
    top.resume();
    if (top.done()) {
      run->error = top.promise().error;
      run->stack.pop_back();
      top.destroy();
      if (!run->stack.empty()) continue;  // its caller goes on at once
      run->stopped = true;
      if (run->error) Guard([&] { std::rethrow_exception(run->error); });
    } else if (run->called) {
      run->stack.push_back(std::exchange(run->called, nullptr));
    } else {
      run->frame = frame_count_;
      break;
    }
  }
  run->running = false;
}

void World::RunRoutines() {
  constexpr double kTolerance = 1e-6;  // sums of frame times don't meet round numbers exactly
  const bool stands = Standstill::Holds();
  const auto is_in_scene = [this](const Component& component) {
    const Object* root = &component.object();
    while (root->Parent()) root = root->Parent();
    return root == scene_.get();
  };
  const size_t count = routines_.size();
  for (size_t i = 0; i < count; ++i) {
    Routine::Run* run = routines_[i].get();  // none is erased meanwhile
    if (run->stopped || run->running || run->frame == frame_count_) continue;
    if (!run->owner) {
      run->stopped = true;
      continue;
    }
    bool due = true;
    if (std::holds_alternative<Seconds>(run->wait)) {
      due = game_time_ >= run->due - kTolerance;
    } else if (std::holds_alternative<RealSeconds>(run->wait)) {
      const bool waits = stands && is_in_scene(*run->owner);
      // The clock has gone on by a frame, so the due time moves as far: with two seconds left, two
      // remain for as long as the game stands still.
      if (waits) run->due += kFrameTime;
      due = !waits && clock_.Seconds() >= run->due - kTolerance;
    } else if (const Until* until = std::get_if<Until>(&run->wait)) {
      try {
        due = until->condition();
      } catch (...) {
        // `due` is still true, so the routine resumes and the error is thrown at its `co_await`.
        run->error = std::current_exception();
      }
    }
    if (due) Resume(std::shared_ptr(routines_[i]));  // a copy, since the list may grow
  }
  std::erase_if(routines_, [](const auto& run) { return run->stopped && !run->running; });
}

void World::RunCalls() {
  const size_t count = calls_.size();
  for (size_t i = 0; i < count; ++i) {
    if (!calls_[i].call || game_time_ < calls_[i].due - 1e-6) continue;
    // Taken out before it is called, so that it runs once and the list may grow meanwhile. If its
    // owner is gone, the call is dropped.
    const std::function<void()> call = std::exchange(calls_[i].call, nullptr);
    if (calls_[i].owner) Guard(call);
  }
  std::erase_if(calls_, [](const Call& call) { return !call.call; });
}

void World::BuryTheDead() {
  std::vector<std::unique_ptr<Object>> objects;
  std::vector<std::unique_ptr<Component>> components;
  const auto end = [&](Component& component) {
    Hide(component);
    if (component.created_) Guard([&] { component.Destroyed(); });
  };
  // Handlers may destroy more, so this goes on until both lists stay empty. The dead are gathered
  // in the locals and freed together on return, so that they still exist while the others'
  // `Destroyed` runs.
  while (!dead_objects_.empty() || !dead_components_.empty()) {
    for (auto& component : std::exchange(dead_components_, {})) {
      end(*component);
      components.push_back(std::move(component));
    }
    for (auto& object : std::exchange(dead_objects_, {})) {
      object->EndAll();                // also what was put into it since it was destroyed
      std::vector<Component*> ending;  // their handlers may still change the tree
      object->Visit([&](Object& dead) {
        dead.visible_ = false;
        for (const auto& component : dead.components_) ending.push_back(component.get());
        return true;
      });
      for (Component* component : ending) end(*component);
      objects.push_back(std::move(object));
    }
  }
  if (objects.empty() && components.empty()) return;
  for (const auto& object : objects) object->EndAll();  // also what these handlers put into it
  std::erase_if(components_, [](const Component* component) { return component->Gone(); });
  // A coroutine may hold references to its owner, so it is destroyed here, before the locals free
  // the owner.
  std::erase_if(routines_, [](const auto& run) { return !run->owner && !run->running; });
}

void World::LoadScene(std::string name) { next_scene_ = std::move(name); }

void World::ChangeScene() {
  scene_->DestroyChildren();
  BuryTheDead();
  // Read after the burial, so a `LoadScene` by a dying handler still replaces the name, while one
  // made during the build waits for the end of the next frame.
  scene_name_ = *std::exchange(next_scene_, std::nullopt);
  time_scale_ = 1;
  fixed_left_ = 0;
  // Everything exists before the first of it is created, so that all can find each other.
  scene_->visible_ = false;
  Guard([&] { BuildScene(scene_name_, *scene_); });
  scene_->ApplyVisibility();
  Log("scene: " + scene_name_);  // .ci/play waits for these lines
  SceneLoaded(scene_name_);
}

void World::Frame() {
  clock_.Advance(kFrameTime);
  ++frame_count_;
  touch.Step();
  const double passed = Standstill::Holds() ? 0 : kFrameTime * time_scale_;
  game_time_ += passed;
  fixed_left_ += passed;
  delta_time_ = kFixedTime;
  // What is left over carries on: with time for 2.5 fixed steps in each frame, the first runs two
  // and the next three. The small allowance keeps rounding from putting off a step that is due.
  while (fixed_left_ >= kFixedTime - 1e-9) {
    fixed_left_ -= kFixedTime;
    StartNew();
    fixed_.Run(&Component::FixedStep);
  }
  delta_time_ = static_cast<float>(passed);
  StartNew();
  frame_.Run(&Component::Frame);
  RunCalls();
  RunRoutines();
  animate_.Run(&Component::Animate);
  late_.Run(&Component::LateFrame);
  camera.Step(kFrameTime);
  BuryTheDead();
  if (next_scene_) ChangeScene();
}

size_t World::NewFindPlace() {
  static size_t places = 0;
  return places++;
}

Object* World::FindBy(std::string Object::* text, std::string_view value) {
  Object* found = nullptr;
  const auto visit = [&](Object& object) {
    if (object.*text == value) found = &object;
    return !found;
  };
  // The kept objects go first, so a match there wins over one in the scene.
  if (kept_->Visit(visit, false)) scene_->Visit(visit, false);
  return found;
}

}  // namespace engine
