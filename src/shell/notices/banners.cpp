#include "engine/objects/world.h"
#include "engine/widgets/ui.h"
#include "shell/object_pooler.h"

using namespace engine;

namespace {

// Announces how a boss fight ended, each time it is taken from its pool.
struct Banner : UI_Abstract {
  Banner() : UI_Abstract(1.8f) {}
  Object* ribbon = nullptr;

  void Shown() override {
    UI_Abstract::Shown();
    ribbon->alpha = 1;
    ribbon->scale = {0.6f, 0.2f};
    flight = Tween::ScaleTo(*ribbon, {1, 1}, 0.3f, Ease::OutBack).Then(Tween::FadeTo(*ribbon, 0, 0.4f).Delay(1)).Play();
  }
};

struct Look {
  const char *tag, *picture, *key, *next;
  Color top, bottom, edge;
};
constexpr Look kLooks[]{{"스테이지보스_처치", "🏆", "보스처치", "다음스테이지", Color::Hex(0xd9872a),
                         Color::Hex(0x8a3d12), Color::Hex(0xffe9a0)},
                        {"스테이지보스_실패", "💀", "보스실패", "재도전", Color::Hex(0x5a5f7c), Color::Hex(0x2a2d44),
                         Color::Hex(0xa4abd0)}};

std::deque<Pool> MakeBanners() {
  std::deque<Pool> pools;
  for (const Look& look : kLooks) {
    pools.emplace_back(look.tag, 1, [&look](Object& object) {
      object.tag = "banner";
      object.SetSpace(Space::Canvas);
      object.SetOrder(Layer::PoPUp, 1);
      Banner& banner = object.Add<Banner>();
      const PanelLook ribbon{.top = look.top,
                             .bottom = look.bottom,
                             .border = look.edge,
                             .border_width = 3,
                             .radius = 28,
                             .shadow = {0, 0, 0, 0.4f},
                             .shadow_offset = 6};
      const Box box{.width = 470,  // between the menu icons
                    .height = 110,
                    .flow = Flow::Row,
                    .gap = 20,
                    .along = Align::Center,
                    .anchor = {0.5f, 0.23f}};
      Ui ui(object, "CameraUI");
      Panel* panel = ui.Panel(ribbon, box, [&] {
        ui.Image(look.picture, {.width = 72, .height = 72});
        ui.Column({.across = Across::Center}, [&] {
          ui.Text(look.key, {.size = 44, .outline = theme::kInk, .outline_width = 4, .bold = true, .line_gap = 1.1f});
          ui.Text(look.next, theme::kOutside);
        });
      });
      panel->touchable = false;
      banner.ribbon = &panel->object();
    });
  }
  return pools;
}
const std::deque<Pool> kBanners = MakeBanners();

}  // namespace
