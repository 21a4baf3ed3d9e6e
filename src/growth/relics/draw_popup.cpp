#include "growth/relics/draw_popup.h"

#include "engine/motion/flourish.h"
#include "engine/motion/tween.h"
#include "goods/goods_widgets.h"
#include "growth/relics/relic_sets.h"
#include "shell/game_manager.h"
#include "shell/parts/finger_marks.h"
#include "shell/parts/reveal.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

constexpr float kShakeSeconds = 0.8f, kBetweenRows = 0.1f, kCountSeconds = 0.5f;

// Shows a draw: the urn shakes, then the rows pop in and count up. At the end a tap closes it.
struct DrawPopup : PopUp_abstract {
  Part<Text> place;
  Part<Image> urn;
  Part<Object> List;
  Part<Reveal> reveal;
  Part<Button> close;

  void Show(const RelicDraw& draw) {
    place->Set(draw.debris_percent > 0 ? RelicText("잔해비율", draw.place, draw.debris_percent) : draw.place);
    std::vector<Reveal::Step> steps;
    if (draw.debris > 0) {
      const Reword debris = Reword::유물잔해;
      steps.push_back(
          Relics_Item(GameManager::Reword_EnumToImg(debris), GameManager::EnumToString(debris), draw.debris));
    }
    for (const auto& [row, points] : draw.gains) steps.push_back(Relics_Item(row->picture, row->Name(), points));
    steps.front().delay = kShakeSeconds;
    const Tween shaking = Tween::Wobble(urn->object(), 22, kShakeSeconds).RealTime();
    shaking.AtEnd([this] { Burst(urn->object()); }).Play();
    reveal->Play(std::move(steps), [this] { close->object().Show(); });
  }

  Reveal::Step Relics_Item(Picture picture, const std::string& name, int count) {
    Ui ui(*List, {});
    Text* amount = nullptr;
    Panel* row = ui.Panel(theme::kCard, {.height = 72, .flow = Flow::Row, .gap = 14, .padding = {14, 6}}, [&] {
      ui.Image(picture, {.width = 54, .height = 54});
      ui.Text({}, theme::kBody, {.grow = 1})->Set(name);
      amount = ui.Text("{0}", theme::Colored(theme::kHeading, count > 0 ? theme::kYellow : theme::kSoft));
    });
    const auto show = [amount](double counted) { amount->Set(Publiclibrary::Times(std::lround(counted))); };
    show(0);
    return {.object = &row->object(), .delay = kBetweenRows, .shown = [=] {
              Tween::Count(amount->object(), 0, count, kCountSeconds, show).RealTime().Play();
            }};
  }
};

Template PopupOf(DrawOffer::Kind kind, const char* urn) {
  const auto fill = [=](Ui& own, DrawPopup& popup) {
    own.Text("제목", theme::kTitle);
    Ui ui(own.Here(), kRelicWords);
    popup.place = ui.Text({}, theme::Colored(theme::kCentered, theme::kYellow));
    ui.Free({.height = 190}, [&] {
      ui.Image("effects/glow", {.width = 300, .height = 300})->look.tint = theme::kOrange.WithAlpha(0.6f);
      popup.urn = ui.Image(urn, {.width = 170, .height = 170});
    });
    popup.List = ui.Column({.gap = 8}, nullptr);
    popup.reveal = SkipButton(ui);
    popup.close = ui.Button(theme::kPlain, {.fill = true, .apart = true},
                            [&] { ui.Text("눌러서닫기", theme::kSmall, {.anchor = {0.5f, 1}, .offset = {0, -40}}); });
    popup.close->object().Hide();
    popup.close->object().name = kGoOn;
    BackButton(*popup.close);
  };
  const auto example = [kind](DrawPopup& popup) {
    RelicDraw draw{.place = TextsOf{"유물뽑기"}("{0}차", 1), .debris = 260};
    const auto add = [&](auto set) {
      for (int points = 40; const RelicRow& row : RelicSet::Of(Game().Of<Relics>(), set).rows) {
        draw.gains.push_back({&row, points += 20});
      }
    };
    const auto add_region = [&](FindsRegion region) {
      draw.place = RegionName(region);
      add(region);
    };
    kind < DrawOffer::Kind::유적지유물뽑기 ? add(1) : add_region(FindsRegion::공통지역);
    if (kind == DrawOffer::Kind::유적지유물뽑기) add_region(FindsRegion::아스타나);
    popup.Show(draw);
  };
  return Popup<DrawPopup>(EnumName(kind), fill, example,
                          {.width = 580, .flow = Flow::Column, .gap = 14, .padding = 26});
}

using enum DrawOffer::Kind;
const Template kDraws[]{
    PopupOf(유물뽑기, "relics/urn?C9763A,F5D08A"), PopupOf(확정유물뽑기, "relics/urn?E8B832,FFF4C0"),
    PopupOf(유적지유물뽑기, "relics/urn?3AA89A,F5E6B0"), PopupOf(유적지공통유물뽑기, "relics/urn?7A6AC8,E0D8FF")};

void Offers(Ui& outer, DrawOffer::Kind kind) {
  Ui ui(outer.Here(), EnumName(kind));
  ui.Text("안내", theme::kSmall);
  ui.Row({.gap = 8}, [&] {
    for (const DrawOffer& offer : DrawOffer::All()) {
      if (offer.kind != kind) continue;
      Material_Box* price = PriceButton(ui, "{0}", {.height = 84, .grow = 1});
      price->Setting(offer.pays, offer.price);
      price->button->object().name = offer.name;
      price->button->SetText(RelicText("뽑기", offer.draws));
      price->button->OnClick([&offer] {
        if (const auto draw = offer.Buy()) PopupManager::Open<DrawPopup>(EnumName(offer.kind)).Show(*draw);
      });
    }
  });
}

}  // namespace

void DrawButtons::Update() {
  const std::vector<PaidAction::Condition> conditions = first->Conditions();
  const auto unmet = std::ranges::find(conditions, false, &PaidAction::Condition::holds);
  offers->Show(unmet == conditions.end());
  refusal->Set(unmet == conditions.end() ? "" : std::get<std::string>(unmet->notice));
}

DrawButtons* DrawButtonsOf(Ui& ui, std::initializer_list<DrawOffer::Kind> kinds) {
  constexpr float kKindHeight = 140;
  const Box box{.height = kKindHeight * static_cast<float>(kinds.size()), .padding = {10, 4, 10, 8}};
  return ui.Part<DrawButtons>(box, [&](DrawButtons& buttons) {
    buttons.object().Add<Panel>(theme::kWell);
    buttons.first = &*std::ranges::find(DrawOffer::All(), *kinds.begin(), &DrawOffer::kind);
    buttons.refusal = ui.Text({}, theme::Colored(theme::kCentered, theme::kYellow), {.fill = true});
    buttons.offers = ui.Column({.gap = 10, .along = Align::Center, .fill = true}, [&] {
      for (const DrawOffer::Kind kind : kinds) Offers(ui, kind);
    });
  });
}
