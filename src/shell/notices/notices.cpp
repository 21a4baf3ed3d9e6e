#include "engine/objects/world.h"
#include "shell/object_pooler.h"
#include "shell/public_library.h"

using namespace engine;

namespace {

// A short notice over everything else, which fades by itself.
struct UI_InfoPopup : UI_Abstract {
  UI_InfoPopup() : UI_Abstract(1.6f) {}
  Part<Text> text;
  Object* panel = nullptr;

  void Shown() override {
    UI_Abstract::Shown();
    panel->alpha = 1;
    panel->position = {0, 30};
    flight = Tween::MoveTo(*panel, {0, 0}, 0.2f, Ease::OutBack)
                 .Then(Tween::FadeTo(*panel, 0, 0.3f).Delay(1.1f))
                 .RealTime()
                 .Play();
  }
};

const Pool kNotices("알림팝업", 3, [](Object& object) {
  object.SetSpace(Space::Canvas);
  object.SetOrder(Layer::PoPUp, 1000);
  UI_InfoPopup& notice = object.Add<UI_InfoPopup>();
  Ui ui(object, {});
  Panel* panel = ui.Panel(theme::kRibbon, {.padding = {36, 16}, .anchor = {0.5f, 0.3f}},
                          [&] { notice.text = ui.Text({}, theme::kCentered); });
  panel->touchable = false;
  notice.panel = &panel->object();
});

}  // namespace

void Publiclibrary::NoticePoPUP(const std::string& message) {
  if (!World::Exists()) return;
  Object& notice = ObjectPooler::SpawnFromPool("알림팝업");
  notice.ToFront();  // over those that are still shown
  notice.Get<UI_InfoPopup>()->text->Set(message);
}
