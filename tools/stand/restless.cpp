#include "stand/restless.h"

#include "engine/base/device.h"
#include "shell/popup.h"

using namespace engine;

void PressAnything(Stand& stand, Random& chance) {
  World& world = stand.world;
  const Object* popup = PopupManager::Top();
  const std::vector<Button*> buttons = popup ? popup->GetAllBelow<Button>() : world.FindAll<Button>();
  if (buttons.empty()) return PopupManager::Close_PopUp();  // a screen that a test has put in the place of a real one
  const Vec2 place = ScreenPlace(chance.Pick(buttons)->object(), world.camera);
  world.touch.Press(place);
  stand.Frames(chance.Range(0, 10) == 0 ? 100 : 1);
  if (chance.Range(0, 4) == 0) world.touch.Move(place + Vec2{0, chance.Range(-400.f, 400.f)});
  world.touch.Release(world.touch.Point());
  stand.Frames(5);
  if (device::QuitAsked()) {
    device::StayOn();
    world.input_rests = false;
  }
}
