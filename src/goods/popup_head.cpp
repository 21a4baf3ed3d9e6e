#include "goods/popup_head.h"

#include "engine/motion/tween.h"
#include "goods/goods_widgets.h"
#include "shell/parts/grades.h"
#include "shell/popup.h"

using namespace engine;

namespace {

constexpr size_t kBalancesInARow = 3;

void TintWindow(Panel& window, const Color& color) {
  const PanelLook card = TintedCard(color);
  window.look.top = Lerp(window.look.top, card.bottom, 0.7f);
  window.look.border = card.border;
}

// Light behind the picture, and a few stars across the banner.
void Ornaments(Ui& ui, const HeadLook& look) {
  const struct {
    Vec2 place;
    float size;
  } stars[]{{{0.24f, 0.04f}, 18}, {{0.5f, 0.02f}, 12}, {{0.68f, 0.1f}, 26}, {{0.82f, 0.55f}, 16}, {{0.87f, 0.2f}, 24}};
  ui.Free({.fill = true, .apart = true, .clip = true}, [&] {
    ui.Image("effects/glow", {.width = 190, .height = 190, .anchor = {0, 0}, .offset = {-29, -33}})->look.tint =
        look.color;
    const bool own{look.ornament};
    for (const auto& [place, size] : stars) {
      ui.Image(own ? look.ornament : "effects/star?FFFFFF", {.width = size, .height = size, .anchor = place})
          ->look.tint = (own ? theme::kWhite : look.color).WithAlpha(0.4f);
    }
  });
}

void Balances(Ui& ui, const HeadLook& look) {
  const size_t places = look.goods.size() + (look.beside ? 1 : 0);
  if (places == 0) return;
  const size_t columns = places == kBalancesInARow + 1 ? 2 : std::clamp<size_t>(places, 2, kBalancesInARow);
  ui.Grid(static_cast<int>(columns), {.gap = 8}, [&] {
    for (const Reword kind : look.goods) ShowGoods(ui, kind, {.height = 44});
    if (look.beside) look.beside();
  });
}

}  // namespace

PopupHead* Head(Ui& ui, const HeadLook& look) {
  if (Panel* window = ui.Here().Get<Panel>()) TintWindow(*window, look.color);
  PanelLook banner = TintedCard(look.color);
  banner.top = TintedFrame(look.color).bottom;
  banner.border = look.color;
  TextLook title = theme::kTitle, about = theme::kNote;
  title.align = Align::Start;
  about.color = Lerp(look.color, theme::kWhite, 0.8f);

  return ui.Part<PopupHead>({.flow = Flow::Column, .gap = 10, .padding = 12}, [&](PopupHead& head) {
    head.object().Add<Panel>(banner);
    Ornaments(ui, look);
    ui.Row({.gap = 16, .padding = {6, 2, 0, 2}}, [&] {
      head.picture = ui.Image(look.picture, {.width = 96, .height = 96});
      ui.Column({.grow = 1, .gap = 4}, [&] {
        ui.Column({.padding = {0, 8, 126, 4}},
                  [&] { head.title = ui.Text(look.title, title); });  // clear of the buttons
        head.title->wrap = false;
        head.about = ui.Text(look.about, about);
        head.about->object().Show(!look.about.empty());
      });
    });
    Balances(ui, look);
    head.close =
        ui.Button("×", {TintedCard(look.color), theme::kTitle},
                  {.width = 56, .height = 56, .padding = {8, 4}, .anchor = {1, 0}, .offset = {-12, 12}, .apart = true});
    BackButton(*head.close);
    head.picture->object().rotation = -4;
    Tween::TurnTo(head.picture->object(), 4, 1.6f, Ease::InOut).Loop(-1, true).RealTime().Play();
  });
}
