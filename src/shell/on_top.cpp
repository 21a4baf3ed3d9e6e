#include "shell/on_top.h"

#include "engine/objects/world.h"
#include "shell/popup.h"

using namespace engine;

namespace {

std::vector<Button*> ButtonsOnTop(const std::function<bool(const Button&)>& fits) {
  std::vector<Button*> buttons = World::Get().FindAll<Button>();
  std::erase_if(buttons, [&](Button* button) { return !fits(*button) || !CanBeTapped(*button); });
  return buttons;
}

}  // namespace

bool CanBeTapped(Button& button) {
  return button.IsInteractable() && TargetAt(ScreenPlace(button.object(), World::Get().camera)) == &button;
}

bool IsInSight(Object& object) {
  World& world = World::Get();
  const Graphic* touched = FindTouched(ScreenPlace(object, world.camera), world.Kept(), world.Scene(), world.camera);
  const Object* at = touched ? &touched->object() : nullptr;
  while (at && at != &object) at = at->Parent();
  return at != nullptr;
}

Scroll* ListToMove(Object& object) {
  Scroll* list = object.IsVisible() ? object.Parent()->GetAbove<Scroll>() : nullptr;
  if (!list || !IsInSight(list->object())) return nullptr;
  const Vec2 size = list->object().GetRect().Size();
  const Vec2 place = list->object().WorldMatrix().Back(ScreenPlace(object, World::Get().camera));
  return Rect{0, 0, size.x, size.y}.Contains(place) ? nullptr : list;
}

Button* FindWayOut() {
  const std::vector<Button*> found = ButtonsOnTop([](const Button& button) { return button.Get<WayOut>() != nullptr; });
  return found.empty() ? nullptr : found.front();
}

Button* FindMainButton() {
  const std::vector<Button*> found = ButtonsOnTop(&Button::IsMain);
  return found.size() == 1 ? found.front() : nullptr;
}
