#include "stand/restless.h"

#include "engine/base/device.h"
#include "shell/menu_icon.h"
#include "shell/popup.h"

using namespace engine;

namespace {

void PressAKey(Touch& touch, Random& chance) {
  switch (chance.Range(0, 5)) {
    case 0:
      return touch.Confirmed();
    case 1:
      return touch.Typed(chance.Happens(50) ? "7" : "가");
    case 2:
      return touch.Erased();
    default:
      touch.back_held = !touch.back_held;
  }
}

// Mostly in the top popup, else on the main tabs below it, on any button, or anywhere.
Vec2 AnyPlace(World& world, Random& chance) {
  const Object* popup = PopupManager::Top();
  const MainTabs* tabs = world.Find<MainTabs>();
  std::vector<Button*> buttons = world.FindAll<Button>();
  if (popup && chance.Happens(80)) {
    buttons = popup->GetAllBelow<Button>();
  } else if (tabs && chance.Happens(40)) {
    buttons = tabs->object().GetAllBelow<Button>();
  }
  if (buttons.empty() || chance.Happens(5)) return {chance.Range(0.f, kScreen.x), chance.Range(0.f, kScreen.y)};
  return ScreenPlace(chance.Pick(buttons)->object(), world.camera);
}

}  // namespace

void DoAnything(Stand& stand, Random& chance) {
  Touch& touch = stand.world.touch;
  const auto wait = [&](std::vector<int> frames) {
    stand.Frames(chance.Pick(frames));
    if (chance.Happens(4)) PressAKey(touch, chance);
  };
  touch.Press(AnyPlace(stand.world, chance));
  wait({1, 2, 2, 2, 2, 2, 2, 2, 2, 100});
  while (chance.Happens(15)) {
    touch.Move(touch.Point() + Vec2{chance.Range(-200.f, 200.f), chance.Range(-400.f, 400.f)});
    wait({1, 1, 5});
  }
  if (chance.Happens(97)) touch.Release(touch.Point());
  wait({2, 5, 5, 5, 15, 30});
  if (device::QuitAsked()) {
    device::StayOn();
    stand.world.input_rests = false;
  }
}

int LivesOr(int usual) {
  const char* wanted = std::getenv("WAYBLADE_LIVES");
  return wanted ? std::atoi(wanted) : usual;
}
