#include "shell/notices/connection_signs.h"

#include "engine/objects/repeat.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"

using namespace engine;

namespace {

// Below the bars at the top, where only the sky is.
constexpr Vec2 kInTheSky{0.5f, 0.26f}, kLikeNotices{0.5f, 0.3f};

Object* Sign(Ui& ui, int order, const PanelLook& look, Vec2 place, const char* picture, const char* key) {
  // A world between them keeps the sign out of the layout above, so that it has the whole screen.
  Object& beyond = ui.Here().NewChild();
  beyond.SetSpace(Space::World);
  Object& sign = beyond.NewChild(key);
  sign.SetSpace(Space::Canvas);
  sign.SetOrder(Layer::PoPUp, order);
  Ui inside(sign, "연결상태");
  Panel* panel = inside.Panel(look, {.flow = Flow::Row, .gap = 12, .padding = {24, 10}, .anchor = place}, [&] {
    inside.Image(picture, {.width = 32, .height = 32});
    inside.Text(key, theme::kSmall);
  });
  panel->touchable = false;
  sign.Hide();
  return &sign;
}

const Template kSigns(Template::Kind::Panel, "연결상태",
                      Screen<ConnectionSigns>("연결상태",
                                              [](Ui& ui, ConnectionSigns& signs) {
                                                signs.silent =
                                                    Sign(ui, 2, theme::kRedPanel, kInTheSky, "🔌", "응답없음");
                                                signs.waiting =
                                                    Sign(ui, 1002, theme::kRibbon, kLikeNotices, "⏳", "기다리는중");
                                              }),
                      [](Object& made) {
                        ConnectionSigns& signs = *made.Get<ConnectionSigns>();
                        signs.silent->Show();
                        signs.Start(NowAndEvery(0, [&signs] { signs.waiting->Show(); }));  // each frame hides it
                      });

}  // namespace

ConnectionSigns& ConnectionSigns::Get() {
  static Ref<ConnectionSigns> signs;
  if (!signs) signs = kSigns.Make(World::Get().Kept()).Get<ConnectionSigns>();
  return *signs;
}
