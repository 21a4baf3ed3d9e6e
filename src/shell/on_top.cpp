#include "shell/on_top.h"

#include "engine/objects/world.h"
#include "shell/countdown_popup.h"

using namespace engine;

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
  constexpr float kSeen = 0.3f;  // of it, beside its middle; of less he takes what lies beside the list for it
  const Vec2 rim = object.GetRect().Size() * kSeen, size = list->object().GetRect().Size() - rim * 2;
  const Vec2 place = list->object().WorldMatrix().Back(ScreenPlace(object, World::Get().camera));
  return Rect{rim.x, rim.y, size.x, size.y}.Contains(place) ? nullptr : list;
}

Button* FindWayOut(bool is_ok) {
  const std::vector<Button*> buttons = World::Get().FindAll<Button>();
  const auto found = std::ranges::find_if(buttons, [is_ok](Button* button) {
    if (!button->Get<WayOut>() || !CanBeTapped(*button)) return false;
    return !is_ok || (button->IsMain() && !button->object().GetAbove<EndOfRun>());
  });
  return found == buttons.end() ? nullptr : *found;
}
