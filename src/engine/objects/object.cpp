#include "engine/objects/object.h"

#include "engine/objects/world.h"
#include "engine/widgets/layout.h"

namespace engine {

void Component::Enable(bool enabled) {
  enabled_ = enabled;
  if (enabled) {
    World::Get().Show(*this);
  } else {
    World::Get().Hide(*this);
  }
}

void Component::Retire() {
  End();
  while_shown_.clear();
  lasting_.clear();
}

void Component::Destroy() {
  if (Gone()) return;
  Retire();
  auto& components = object_->components_;
  const auto own = std::ranges::find(components, this, &std::unique_ptr<Component>::get);
  if (own == components.end()) return;  // its object is going as a whole
  World::Get().dead_components_.push_back(std::move(*own));
  components.erase(own);
}

Routine::Handle Component::Start(Routine routine) {
  return World::Get().StartRoutine(*this, std::move(routine), nullptr);
}

Routine::Handle Component::StartKept(std::function<Routine()> make) {
  // The lambda must stand at its last place before it is called, since the routine points into it.
  auto kept = std::make_shared<std::function<Routine()>>(std::move(make));
  Routine routine = (*kept)();
  return World::Get().StartRoutine(*this, std::move(routine), kept);
}

void Component::StopRoutines() { World::Get().StopRoutines(*this); }

void Component::After(double seconds, std::function<void()> call) {
  World& world = World::Get();
  world.calls_.push_back({world.GameTime() + seconds, this, std::move(call)});
}

void Component::CancelCalls() {
  for (World::Call& call : World::Get().calls_) {
    if (call.owner == this) call.call = nullptr;
  }
}

void Component::Follow(std::function<Connection()> follow) {
  if (shown_) throw std::logic_error("WhileShown is called in Created, once");
  follows_.push_back(std::move(follow));
}

Object::~Object() = default;

void Object::Take(std::unique_ptr<Component> made) {
  Component& component = *made;
  component.object_ = this;
  components_.push_back(std::move(made));
  World& world = World::Get();
  world.components_.push_back(&component);
  if (visible_) world.Show(component);
}

Object& Object::NewChild(std::string child_name, const std::function<void(Object&)>& build) {
  Object& child = *children_.emplace_back(std::make_unique<Object>());
  child.name = std::move(child_name);
  child.parent_ = this;
  child.group = group;
  if (build) {
    child.held_ = true;
    try {
      build(child);
    } catch (...) {
      child.held_ = false;
      child.Destroy();
      throw;
    }
    child.held_ = false;
  }
  child.ApplyVisibility();
  LayoutChanged();
  return child;
}

void Object::SetParent(Object& parent) {
  if (parent_ == &parent || !parent_ || Gone()) return;
  if (parent.Gone()) return Destroy();
  parent.children_.push_back(Leave());
  parent_ = &parent;
  parent.LayoutChanged();
  ApplyVisibility();
}

size_t Object::Index() const {
  if (!parent_) return 0;
  return std::ranges::find(parent_->children_, this, &std::unique_ptr<Object>::get) - parent_->children_.begin();
}

void Object::SetIndex(size_t index) {
  if (!parent_ || Gone()) return;
  auto& siblings = parent_->children_;
  index = std::min(index, siblings.size() - 1);
  if (Index() == index) return;
  std::unique_ptr<Object> self = Leave();
  siblings.insert(siblings.begin() + static_cast<ptrdiff_t>(index), std::move(self));
}

std::unique_ptr<Object> Object::Leave() {
  auto& siblings = parent_->children_;
  const auto own = siblings.begin() + static_cast<ptrdiff_t>(Index());
  std::unique_ptr<Object> self = std::move(*own);
  siblings.erase(own);
  parent_->LayoutChanged();
  return self;
}

void Object::Show(bool visible) {
  if (on_ == visible) return;
  on_ = visible;
  if (parent_) parent_->LayoutChanged();  // before the handlers, which may ask for places
  ApplyVisibility();
}

void Object::SetVisible(bool visible, std::vector<Component*>& changed) {
  if (visible_ == visible) return;
  visible_ = visible;
  for (const auto& component : components_) changed.push_back(component.get());
  for (const auto& child : children_) {
    if (child->on_ && !child->held_) child->SetVisible(visible, changed);
  }
}

void Object::ApplyVisibility() {
  if (held_ || Gone()) return;
  const bool visible = on_ && (!parent_ || parent_->visible_);
  std::vector<Component*> changed;
  SetVisible(visible, changed);
  // What is destroyed meanwhile is freed only at the end of the frame, so the pointers hold.
  World& world = World::Get();
  for (Component* component : changed) {
    if (component->object_->visible_ != visible) continue;  // a handler has changed it back
    if (visible) {
      world.Show(*component);
    } else {
      world.Hide(*component);
    }
  }
}

void Object::EndAll() {
  End();
  for (const auto& component : components_) component->Retire();
  for (const auto& child : children_) child->EndAll();
}

void Object::Destroy() {
  if (Gone() || !parent_) return;
  EndAll();
  World::Get().dead_objects_.push_back(Leave());
}

void Object::DestroyAfter(double seconds) {
  World& world = World::Get();
  world.calls_.push_back({world.GameTime() + seconds, this, [this] { Destroy(); }});
}

void Object::DestroyChildren() {
  if (Gone()) return;  // they go with it
  while (!children_.empty()) children_.back()->Destroy();
}

bool Object::Visit(const std::function<bool(Object&)>& visit, bool with_hidden) const {
  if (!with_hidden && !visible_) return true;
  if (!visit(const_cast<Object&>(*this))) return false;
  return std::ranges::all_of(children_, [&](const auto& child) { return child->Visit(visit, with_hidden); });
}

void Object::SetOrder(Layer layer, int number) {
  layer_ = layer;
  order_ = number;
  ordered_ = true;
}

Layout& Object::GetLayout() {
  if (!layout_) layout_ = std::make_unique<Layout>();
  return *layout_;
}

void Object::LayoutChanged() {
  for (Object* object = this; object; object = object->parent_) {
    if (!object->layout_) continue;
    if (object->layout_->changed) return;  // so those above know already
    object->layout_->changed = true;
    object->layout_->measured = {};
  }
}

const Rect& Object::GetRect() {
  Object* top = this;
  while (top->space_ != Space::Canvas && top->parent_ && !top->parent_->IsWorld()) top = top->parent_;
  LayOut(*top);
  return GetLayout().rect;
}

Space Object::GetSpace() const {
  for (const Object* object = this; object; object = object->parent_) {
    if (object->space_ != Space::Inherit) return object == this ? space_ : std::min(object->space_, Space::Screen);
  }
  return Space::World;
}

Matrix Object::LocalMatrix() const {
  const Matrix turn = rotation == 0 ? Matrix{} : Matrix::Turn(rotation);
  const Rect rect = layout_ ? layout_->rect : Rect{};
  const Vec2 middle = rect.Size() * 0.5f;
  const bool parent_is_world = !parent_ || parent_->IsWorld();
  switch (GetSpace()) {
    case Space::World: {
      if (parent_is_world) return Matrix::Move(position) * turn * Matrix::Scale(scale);
      const Rect around = parent_->layout_ ? parent_->layout_->rect : Rect{};
      return Matrix::Move(around.Size() * 0.5f + position) * turn *
             Matrix::Scale(scale * Vec2{kPixelsPerUnit, -kPixelsPerUnit});
    }
    case Space::Screen:
      if (parent_is_world) {
        return Matrix::Move(position) * turn * Matrix::Scale(scale * Vec2{1 / kPixelsPerUnit, -1 / kPixelsPerUnit}) *
               Matrix::Move(middle * -1);
      }
      [[fallthrough]];
    default:
      return Matrix::Move(Vec2{rect.x, rect.y} + position + middle) * turn * Matrix::Scale(scale) *
             Matrix::Move(middle * -1);
  }
}

Matrix Object::WorldMatrix() const {
  return parent_ && space_ != Space::Canvas ? parent_->WorldMatrix() * LocalMatrix() : LocalMatrix();
}

void Object::SetWorldPosition(Vec2 place) { position = parent_ ? parent_->WorldMatrix().Back(place) : place; }

}  // namespace engine
