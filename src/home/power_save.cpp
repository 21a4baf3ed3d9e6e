#include "engine/base/device.h"
#include "engine/objects/world.h"
#include "goods/goods_kinds.h"
#include "player/elements.h"
#include "player/player_info.h"
#include "shell/game_manager.h"
#include "shell/on_top.h"
#include "shell/parts/lines.h"
#include "shell/popup.h"
#include "shell/public_library.h"

using namespace engine;

namespace {

// What is counted, in the order of its places.
const std::vector<const GoodsKind*> kCounted = [] {
  std::vector<const GoodsKind*> kinds;
  for (const GoodsKind& kind : GoodsKind::All()) {
    if (kind.tally) kinds.push_back(&kind);
  }
  std::ranges::sort(kinds, {}, &GoodsKind::tally);
  return kinds;
}();

constexpr TextLook kElement{.size = 28, .bold = true};

// Covers the screen while the hero fights on, and counts what he gains. It is no part of the popup stack: only holding
// the bar, or Escape, until it is full ends it.
struct PowersaveMode : PopUp_abstract {
  struct Slot {
    Object* object;
    Text* text;
    BigInteger total;
  };
  std::vector<Slot> acquiredGoods = std::vector<Slot>(kCounted.size());
  Part<Object> PropertyObj;
  Part<Text> CurrentTimeText, PropertyText, PropertyExpText;
  Part<Image> element_picture;
  Part<Button> hold;
  Part<Slider> slider;
  BigInteger PropertyExp;
  double StartTime = 0;

  void Created() override {
    StartTime = World::Get().clock().Seconds();
    for (Slot& slot : acquiredGoods) slot.object->Hide();
    PropertyObj->Hide();
    WhileShown(Game().PowersaveMode_Show_UI, [this](const BigInteger& amount, Reword kind) {
      if (kind == Reword::속성경험치) return UI_Func_Property(amount);
      const auto found = std::ranges::find(kCounted, kind, &GoodsKind::kind);
      if (found != kCounted.end()) UI_Func(acquiredGoods[found - kCounted.begin()], amount);
    });
  }
  void Started() override {
    // Above the main screen and below all popups, also in the next scene: the fight leads there by itself.
    Object& blocker = *object().Parent();
    World::Get().Keep(blocker);
    blocker.SetOrder(Layer::PoPUp, 2);
    Start(Timer());
    device::SavePower(true);
  }
  void Hidden() override { device::SavePower(false); }

  Routine Timer() {
    while (true) {
      const int minutes = static_cast<int>((World::Get().clock().Seconds() - StartTime) / 60 + 1e-6);
      CurrentTimeText->Fill(minutes / 60 % 24, minutes % 60);
      co_await RealSeconds(60);
    }
  }
  static void UI_Func(Slot& slot, const BigInteger& amount) {
    slot.object->Show();
    slot.total += amount;
    slot.text->Set(Publiclibrary::Times(slot.total, "x "));
  }
  void UI_Func_Property(const BigInteger& kills) {
    const PlayerInfo& player = Game().Of<PlayerInfo>();
    const Property_Type element = PlayerInfo::Get_Property(static_cast<int>(player.SelectSword.Get()));
    if (element == Property_Type::모두) return;  // such a sword teaches nothing
    PropertyObj->Show();
    element_picture->Set(ElementPicture(element));
    PropertyText->Set(GameManager::EnumToString(element));
    PropertyText->SetColor(ElementColor(element));
    PropertyExp += kills * player.Property_Exp();
    PropertyExpText->Set(Publiclibrary::Times(PropertyExp, "x "));
  }

  void Frame() override {
    if (!hold->IsHeld() && !World::Get().touch.back_held) return slider->Set(0);
    if (slider->Value() >= 1) return Close();
    slider->Set(slider->Value() + 0.75f * static_cast<float>(kFrameTime));
  }
};

const Template kPowerSave = Popup<PowersaveMode>(
    "절전모드",
    [](Ui& ui, PowersaveMode& popup) {
      ui.Here().Get<Panel>()->look = {.top = Color::Hex(0x04050c), .bottom = Color::Hex(0x0a0c1a)};
      ui.Space();
      ui.Image("🌙", {.width = 110, .height = 110});
      ui.Text("제목", theme::kTitle);
      popup.CurrentTimeText =
          ui.Text("{0:00}:{1:00}", {.size = 76, .color = theme::kSoft, .bold = true, .align = Align::Center});
      ui.Text("내용", {.size = 22, .color = theme::kSoft, .align = Align::Center});
      ui.Space(20);
      // As high as all of it will be, so that nothing moves when a new kind of goods comes.
      ui.Column({.height = 10 * 62, .gap = 8}, [&] {
        ui.Grid(2, {.gap = 4}, [&] {
          for (size_t i = 0; i < kCounted.size(); ++i) {
            popup.acquiredGoods[i].object = ui.Row({.height = 58, .gap = 12, .padding = {36, 4}}, [&] {
              ui.Image(kCounted[i]->picture, {.width = 44, .height = 44});
              popup.acquiredGoods[i].text = OneLine(ui, theme::kBody, {.height = 40, .grow = 1});
            });
          }
        });
        popup.PropertyObj = ui.Row({.gap = 14, .along = Align::Center}, [&] {
          popup.element_picture = ui.Image({}, {.width = 44, .height = 44});
          popup.PropertyText = ui.Text({}, kElement);
          popup.PropertyExpText = ui.Text({}, theme::kBody);
        });
      });
      ui.Space();
      popup.hold = ui.Button({{.top = Color::Hex(0x1b1f3d),
                               .bottom = Color::Hex(0x12152b),
                               .border = Color::Hex(0x39427a),
                               .border_width = 2,
                               .radius = 40},
                              theme::kButtonText},
                             {.height = 96, .padding = {30, 12}}, [&] {
                               ui.Column({.gap = 8, .fill = true}, [&] {
                                 ui.Text("나가기", theme::kButtonText);
                                 popup.slider = ui.Bar(theme::kYellow, {.height = 18});
                                 popup.slider->Get<Panel>()->look = {
                                     .top = Color::Hex(0x39427a), .bottom = Color::Hex(0x39427a), .radius = 9};
                               });
                             });
      popup.hold->object().Add<WayOut>();
      ui.Space(60);
    },
    [](PowersaveMode&) {
      for (size_t i = 0; i < kCounted.size(); i += 2) {
        Game().PowersaveMode_Show_UI(BigInteger(1234567) * (i + 1), kCounted[i]->kind);
      }
      Game().Of<PlayerInfo>().SelectSword.Quiet(Swordsmanship::더블어택);
      Game().PowersaveMode_Show_UI(12, Reword::속성경험치);
    },
    {.flow = Flow::Column, .gap = 14, .padding = 40, .fill = true});

}  // namespace
