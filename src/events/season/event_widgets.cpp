#include "events/season/event_widgets.h"

#include "engine/objects/world.h"
#include "events/season/event_screens.h"
#include "events/season/months.h"
#include "goods/goods_widgets.h"
#include "shell/game_manager.h"
#include "shell/parts/time_left.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"

using namespace engine;

PopupHead* EventHead(Ui& ui, HeadLook look, Dated season) {
  const ServerTime end = Game().Of<Dates>().Of(season).End();
  ui.Here().Add<OfTheSeason>();
  look.beside = [&ui, end, more = look.beside] {
    if (more) more();
    TimeLeftPill(ui)->Until(end);
  };
  look.ornament = FairMonth::Now().decoration;
  PopupHead* head = Head(ui, look);
  const std::string until = TextsOf{LocalTableType::이벤트교환소}("이벤트종료일", end);
  Ui(*head->about->object().Parent(), {}).Text({}, theme::kLevel)->Set(until);
  return head;
}

void PrizeCurtain::Lower(const std::vector<_Reword_Item>& prizes) {
  Lift();
  for (GoodsCounter* counter : World::Get().FindAll<GoodsCounter>()) {
    BigInteger won = 0;
    for (const _Reword_Item& prize : prizes) {
      if (prize.reword == counter->kind) won += prize.Count;
    }
    if (won == 0) continue;
    counter->Enable(false);
    const BigInteger before = Publiclibrary::재화_현재보유개수(counter->kind) - won;
    counter->재화표시->Set(Publiclibrary::Change_Unit(std::max<BigInteger>(before, 0)));
    held_.emplace_back(counter);
  }
}

void PrizeCurtain::Lift() {
  for (const Ref<GoodsCounter>& counter : std::exchange(held_, {})) {
    if (counter) counter->Enable(true);
  }
}

Reveal* OddsOrSkip(Ui& ui, float width, std::function<void()> show_odds) {
  Reveal* skip = nullptr;
  ui.Free({.width = width, .height = 92}, [&] {
    ui.Button("확률", theme::kBlue, {.fill = true})->OnClick(std::move(show_odds));
    skip = SkipButton(ui, {.fill = true});
  });
  return skip;
}

Image* Spotlit(Ui& ui, Picture picture, float size, const Color& light) {
  Image* image = nullptr;
  ui.Free({.width = size, .height = size}, [&] {
    ui.Image("effects/glow", {.width = size * 1.7f, .height = size * 1.7f})->look.tint = light.WithAlpha(0.6f);
    image = ui.Image(picture, {.width = size, .height = size});
  });
  return image;
}
