#include "engine/motion/flourish.h"
#include "engine/motion/tween.h"
#include "engine/objects/template.h"
#include "goods/goods_widgets.h"

using namespace engine;

namespace {

// What a screen can do to a widget, each on a button and all again every few seconds:
// ./dev look Flourishes --frames 8
struct Flourishes : Component {
  static constexpr double kEvery = 3, kFirst = 0.55;
  std::vector<Button*> buttons;

  void Started() override {
    After(kFirst, [this] { PlayAll(); });
  }
  void PlayAll() {
    for (Button* button : buttons) button->Click();
    After(kEvery, [this] { PlayAll(); });
  }
};

constexpr std::pair<const char*, void (*)(Object&)> kFlourishes[]{
    {"Burst", [](Object& widget) { Burst(widget); }},
    {"Sparks", [](Object& widget) { Sparks(widget); }},
    {"Sparkle", [](Object& widget) { Sparkle(widget); }},
    {"Smoke", Smoke},
    {"Shine", [](Object& widget) { Shine(widget); }},
    {"Pulse", [](Object& widget) { Pulse(widget); }},
    {"Flip", [](Object& widget) { Tween::Flip(widget, [&] { widget.GetBelow<Image>()->look.grey ^= true; }).Play(); }},
    {"PopIn", [](Object& widget) { Tween::PopIn(widget).Play(); }},
    {"Wobble", [](Object& widget) { Tween::Wobble(widget, 12, 0.8f).Play(); }},
    {"Scatter", [](Object& widget) { Scatter(widget, "❤️"); }},
    {"Confetti", Confetti},
    {"FlyGoods", [](Object& widget) { FlyGoods(widget, Reword::골드); }}};

const Template kGallery(Template::Kind::Panel, "Flourishes", Screen<Flourishes>("", [](Ui& ui, Flourishes& gallery) {
                          ui.Set({.flow = Flow::Column, .gap = 90, .padding = 50, .fill = true});
                          ui.Here().Add<Panel>(theme::kSheet);
                          ShowGoods(ui, Reword::골드, {.width = 240, .height = 44});
                          ui.Grid(3, {.gap = 110}, [&] {
                            for (const auto& [name, play] : kFlourishes) {
                              const Box box{.flow = Flow::Column, .padding = 10, .across = Across::Center};
                              Button* button = ui.Button(theme::kBlue, box, [&] {
                                ui.Image("🎁", {.width = 72, .height = 72});
                                ui.Text({}, theme::kSmall)->Set(name);
                              });
                              button->OnClick([button, play] { play(button->object()); });
                              gallery.buttons.push_back(button);
                            }
                            ui.Connect(gallery.buttons[3]->object(), gallery.buttons[7]->object());
                          });
                        }));

}  // namespace
