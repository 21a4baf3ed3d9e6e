#pragma once
#include "engine/base/geometry.h"
#include "engine/base/property.h"
#include "engine/objects/routine.h"

namespace engine {

class Component;
class Object;
class World;
struct Layout;

// What a Ref can hold: it knows when it is gone.
class Tracked {
 public:
  Tracked() = default;
  Tracked(const Tracked&) = delete;
  Tracked& operator=(const Tracked&) = delete;
  const std::shared_ptr<bool>& Life() const {
    if (!life_) life_ = std::make_shared<bool>(!gone_);
    return life_;
  }
  bool Gone() const { return gone_; }

 protected:
  ~Tracked() { End(); }
  void End() {
    gone_ = true;
    if (life_) *life_ = false;
  }

 private:
  mutable std::shared_ptr<bool> life_;
  bool gone_ = false;
};

// Holds an object or a component of another tree. Once that is destroyed it reads as none; following none throws.
template <typename T>
class Ref {
 public:
  Ref() = default;
  explicit(false) Ref(std::nullptr_t) {}
  explicit(false) Ref(T* target) : target_(target) {
    if (target) life_ = target->Life();
  }

  T* Get() const { return life_ && *life_ ? target_ : nullptr; }
  explicit operator bool() const { return Get() != nullptr; }
  T* operator->() const { return &**this; }
  T& operator*() const {
    T* target = Get();
    if (!target) throw std::logic_error(std::string("an empty reference to ") + typeid(T).name() + " was followed");
    return *target;
  }
  bool operator==(const T* other) const { return Get() == other; }

 private:
  T* target_ = nullptr;
  std::shared_ptr<bool> life_;
};

// A piece of an object's behaviour. Its moments, in order: Created once, when it is first visible; Shown each time it
// becomes visible; Started once, before its first step; the steps; Hidden each time it stops being visible; Destroyed.
class Component : public Tracked {
 public:
  virtual ~Component() = default;

  virtual void Created() {}
  virtual void Shown() {}
  virtual void Started() {}
  virtual void FixedStep() { unused_steps_ |= 1; }  // every 0.02 s of game time
  virtual void Frame() { unused_steps_ |= 2; }
  virtual void Animate() { unused_steps_ |= 4; }  // after Frame and the routines
  virtual void LateFrame() { unused_steps_ |= 8; }
  virtual void Hidden() {}
  virtual void Destroyed() {}

  Object& object() const { return *object_; }
  // Visible and switched on.
  bool IsShown() const { return shown_; }
  bool IsEnabled() const { return enabled_; }
  void Enable(bool enabled);
  void Destroy();  // the component alone

  // Runs the routine up to its first wait at once. It ends when this component is hidden or destroyed.
  Routine::Handle Start(Routine routine);
  // The same for a lambda, which is kept as long as the routine runs, so that it may hold what it needs.
  template <std::invocable F>
    requires std::same_as<std::invoke_result_t<F>, Routine>
  Routine::Handle Start(F make) {
    return StartKept(std::function<Routine()>(std::move(make)));
  }
  void StopRoutines();

  // Calls after some game time, also when this is hidden by then, but not once it is destroyed.
  void After(double seconds, std::function<void()> call);
  void CancelCalls();

  // Follows a signal whenever this component is shown. Called once, in Created.
  template <typename... A>
  void WhileShown(Signal<A...>& signal, typename Signal<A...>::Handler handler) {
    Follow([&signal, handler = std::move(handler)] { return signal.Follow(handler); });
  }
  // Follows a property: the handler gets the value each time this component is shown, and whenever it changes.
  template <typename T, typename Handler>
  void WhileShown(Property<T>& property, Handler handler) {
    Follow([&property, handler] {
      Connection connection = property.Changed.Follow([handler](const T& value) { handler(value); });
      Guard([&] { handler(property.Get()); });
      return connection;
    });
  }
  template <typename... A>
  void WhileAlive(Signal<A...>& signal, typename Signal<A...>::Handler handler) {
    lasting_.push_back(signal.Follow(std::move(handler)));
  }

  // The first component of a type on this object, on it or below, on it or above; none without one.
  template <typename T>
  T* Get() const;

 private:
  friend class Object;
  friend class World;
  friend class StepList;
  void Retire();  // finding it fails from now on, and it hears no signal any more
  void Follow(std::function<Connection()> follow);
  Routine::Handle StartKept(std::function<Routine()> make);

  Object* object_ = nullptr;
  std::vector<std::function<Connection()>> follows_;
  std::vector<Connection> while_shown_, lasting_;
  std::array<int, 4> step_places_{-1, -1, -1, -1};
  uint8_t unused_steps_ = 0;
  bool enabled_ = true, shown_ = false, created_ = false, started_ = false;
  bool arrives_ = false;  // it is becoming visible, but isn't told yet
};

enum class Layer : int8_t { Ground, Unit, PoPUp, Fade };

// Where an object stands: in a world, whose y points up; on a screen, whose y points down; or as a canvas, a screen
// that covers the whole picture wherever the object is in the tree. Most take what their parent is. A screen below a
// world object is a label there: its middle stands at its position.
enum class Space : uint8_t { Inherit, World, Screen, Canvas };

// A thing in the world or on the screen: a name, a place, children in drawing order, and components.
//
// In a world y points up and a place is a point. On a screen y points down, and an object's rectangle comes from its
// layout; its position then shifts it from there, and it turns and grows around its middle.
class Object : public Tracked {
 public:
  ~Object();

  std::string name;
  std::string tag;
  Vec2 position;
  Vec2 scale{1, 1};
  float rotation = 0;  // degrees
  float alpha = 1;     // of itself and all below
  int group = 0;       // what the camera can leave out, from 0 to 31

  // Adds a component. On an object that is already visible it is created and shown within this call.
  template <typename T, typename... A>
  T& Add(A&&... arguments) {
    auto made = std::make_unique<T>(std::forward<A>(arguments)...);
    T& component = *made;
    Take(std::move(made));
    return component;
  }
  // Makes a child, last in order. `build` fills it; the whole of it is created after that.
  Object& NewChild(std::string child_name = {}, const std::function<void(Object&)>& build = nullptr);
  // A child with a component, which `build` gets, too.
  template <typename T, typename F, typename... A>
  T& NewChild(std::string child_name, F build, A&&... arguments) {
    T* made = nullptr;
    NewChild(std::move(child_name), [&](Object& child) {
      made = &child.Add<T>(std::forward<A>(arguments)...);
      build(child, *made);
    });
    return *made;
  }

  Object* Parent() const { return parent_; }
  const std::vector<std::unique_ptr<Object>>& Children() const { return children_; }
  Object& Child(size_t index) const { return *children_.at(index); }
  void SetParent(Object& parent);  // keeps the place within the parent; neither hides nor shows
  size_t Index() const;            // among its siblings
  void SetIndex(size_t index);
  void ToFront() { SetIndex(std::numeric_limits<size_t>::max()); }
  void ToBack() { SetIndex(0); }

  void Show(bool visible = true);
  void Hide() { Show(false); }
  bool IsOn() const { return on_; }            // itself
  bool IsVisible() const { return visible_; }  // with all above it

  // From now on finding it fails; it is taken down at the end of the frame.
  void Destroy();
  void DestroyAfter(double seconds);
  void DestroyChildren();

  template <typename T>
  T* Get() const {
    for (const auto& component : components_) {
      if (T* found = dynamic_cast<T*>(component.get()); found && !found->Gone()) return found;
    }
    return nullptr;
  }
  // Calls `each` for the components of a type on this object alone.
  template <typename T, typename F>
  void EachOn(F&& each) const {
    for (const auto& component : components_) {
      if (T* found = dynamic_cast<T*>(component.get()); found && !found->Gone()) each(*found);
    }
  }
  // On it or below, in tree order.
  template <typename T>
  T* GetBelow(bool with_hidden = false) const {
    T* found = nullptr;
    Visit([&](const Object& object) { return !(found = object.Get<T>()); }, with_hidden);
    return found;
  }
  template <typename T>
  std::vector<T*> GetAllBelow(bool with_hidden = false) const {
    std::vector<T*> all;
    const auto visit = [&](const Object& object) {
      object.EachOn<T>([&](T& found) { all.push_back(&found); });
      return true;
    };
    Visit(visit, with_hidden);
    return all;
  }
  template <typename T>
  T* GetAbove() const {
    for (const Object* object = this; object; object = object->parent_) {
      if (T* found = object->Get<T>()) return found;
    }
    return nullptr;
  }
  // Visits this and all below until `visit` returns false; gives whether it came through.
  bool Visit(const std::function<bool(Object&)>& visit, bool with_hidden = true) const;

  // Drawing order: a higher layer, then a higher number is drawn later; objects without one go with their parent.
  void SetOrder(Layer layer, int number);
  bool HasOrder() const { return ordered_; }
  Layer OrderLayer() const { return layer_; }
  int OrderNumber() const { return order_; }

  // The rules by which its rectangle comes about, for objects on a screen.
  Layout& GetLayout();
  const Layout* FindLayout() const { return layout_.get(); }
  void LayoutChanged();   // tells that something that counts for the layout has changed
  const Rect& GetRect();  // in its parent, laid out anew where needed
  void SetSpace(Space space) { space_ = space; }
  Space GetSpace() const;  // never Inherit
  bool IsWorld() const { return GetSpace() == Space::World; }

  Matrix LocalMatrix() const;
  Matrix WorldMatrix() const;  // to the world or, below a canvas, to the screen
  Vec2 WorldPosition() const { return WorldMatrix() * Vec2{}; }
  void SetWorldPosition(Vec2 place);

 private:
  friend class World;
  friend class Component;
  void Take(std::unique_ptr<Component> component);
  void SetVisible(bool visible, std::vector<Component*>& changed);
  void ApplyVisibility();
  void EndAll();
  std::unique_ptr<Object> Leave();  // its parent

  Object* parent_ = nullptr;
  std::vector<std::unique_ptr<Object>> children_;
  std::vector<std::unique_ptr<Component>> components_;
  std::unique_ptr<Layout> layout_;
  Space space_ = Space::Inherit;
  Layer layer_ = Layer::Ground;
  int order_ = 0;
  bool ordered_ = false, on_ = true, visible_ = false;
  bool held_ = false;  // still being built: nothing of it is created yet
};

template <typename T>
T* Component::Get() const {
  return object_->Get<T>();
}

}  // namespace engine
