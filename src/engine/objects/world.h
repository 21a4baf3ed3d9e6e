#pragma once
#include "engine/objects/time.h"
#include "engine/widgets/touch.h"

namespace engine {

constexpr double kFrameTime = 1.0 / 60;
constexpr double kFixedTime = 0.02;

// Components that take part in one kind of step, in the order in which they were shown.
class StepList {
 public:
  explicit StepList(int kind) : kind_(kind) {}
  void Add(Component& component);
  void Remove(Component& component);
  void Run(void (Component::*step)());

 private:
  int kind_;
  std::vector<Component*> components_;
  int running_ = 0, holes_ = 0;
};

// Everything that exists while the game runs: the tree of objects, its time, its routines and its scenes. There is one
// at a time; a test makes its own.
class World {
 public:
  explicit World(Clock& clock);
  ~World();
  World(const World&) = delete;

  static World& Get();  // throws without one
  static bool Exists();

  // One frame of 1/60 s of the clock, without drawing.
  void Frame();

  Clock& clock() { return clock_; }
  double GameTime() const { return game_time_; }   // seconds, scaled
  float DeltaTime() const { return delta_time_; }  // scaled length of this frame or fixed step
  double TimeScale() const { return time_scale_; }
  void SetTimeScale(double scale) { time_scale_ = std::max(scale, 0.0); }
  uint64_t FrameCount() const { return frame_count_; }

  // Scenes. A registered scene is a function that fills the new scene's root.
  const std::string& SceneName() const { return scene_name_; }
  // At the end of this frame the old scene goes, and the new one is made with time scale 1.
  void LoadScene(std::string name);
  Object& Scene() { return *scene_; }  // what goes with the scene
  Object& Kept() { return *kept_; }    // what stays
  void Keep(Object& object) { object.SetParent(*kept_); }
  Signal<std::string> SceneLoaded;

  // The first visible component of a type, base types included; none without one.
  template <typename T>
  T* Find() {
    static const size_t place = NewFindPlace();
    if (place >= found_.size()) found_.resize(place + 1);
    Ref<Component>& known = found_[place];
    if (Component* component = known.Get(); component && component->object().IsVisible()) {
      return dynamic_cast<T*>(component);
    }
    for (Component* component : components_) {
      if (component->Gone() || !component->object().IsVisible()) continue;
      if (T* found = dynamic_cast<T*>(component)) {
        known = component;
        return found;
      }
    }
    return nullptr;
  }
  template <typename T>
  std::vector<T*> FindAll(bool with_hidden = false) {
    std::vector<T*> all = kept_->GetAllBelow<T>(with_hidden);
    for (T* found : scene_->GetAllBelow<T>(with_hidden)) all.push_back(found);
    return all;
  }
  // Visible ones only.
  Object* FindTag(std::string_view tag) { return FindBy(&Object::tag, tag); }
  Object* FindName(std::string_view name) { return FindBy(&Object::name, name); }

  Camera camera;
  Touch touch;
  Signal<bool> Paused;  // the app goes to the background, or comes back
  // Input rests while this is set, as during a change of scenes.
  bool input_rests = false;

 private:
  friend class Object;
  friend class Component;

  struct Call {
    double due;
    Ref<Tracked> owner;
    std::function<void()> call;
  };

  Object* FindBy(std::string Object::* text, std::string_view value);
  static size_t NewFindPlace();
  void Show(Component& component);
  void Hide(Component& component);
  void StopRoutines(const Component& owner);
  void StartNew();
  void RunRoutines();
  void RunCalls();
  void BuryTheDead();
  void ChangeScene();
  Routine::Handle StartRoutine(Component& owner, Routine routine, std::shared_ptr<void> kept);
  void Resume(const std::shared_ptr<Routine::Run>& run);

  Clock& clock_;
  double game_time_ = 0, time_scale_ = 1, fixed_left_ = 0;
  float delta_time_ = kFrameTime;
  uint64_t frame_count_ = 0;

  std::vector<Component*> components_;  // all, in the order in which they were made
  std::deque<Ref<Component>> found_;    // the last of each type that was asked for
  std::vector<Component*> to_start_;
  StepList fixed_{0}, frame_{1}, animate_{2}, late_{3};
  std::vector<std::shared_ptr<Routine::Run>> routines_;
  std::vector<Call> calls_;
  std::vector<std::unique_ptr<Object>> dead_objects_;
  std::vector<std::unique_ptr<Component>> dead_components_;

  std::unique_ptr<Object> kept_, scene_;
  std::string scene_name_;
  std::optional<std::string> next_scene_;
};

}  // namespace engine
