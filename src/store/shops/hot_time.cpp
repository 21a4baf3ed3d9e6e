#include "engine/base/random.h"
#include "engine/motion/effect.h"
#include "engine/objects/template.h"
#include "goods/goods_widgets.h"
#include "goods/popup_head.h"
#include "server/game_clock.h"
#include "server/save.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"
#include "shell/labels.h"
#include "shell/parts/grades.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "shell/walker.h"

using namespace engine;

namespace {

constexpr double kHotTimeEvery = 40;  // seconds

// What the hot time pays, by the player's choice.
const _Reword_Item kHotTimeRewards[]{{Reword::스피넬, 200}, {Reword::커버스톤, 200}, {Reword::찢어진비급서, 10},
                                     {Reword::유물잔해, 5}, {Reword::영혼석, 250},   {Reword::에테르, 12}};

// A spirit that flies by during the hot time and leaves goods.
struct HotTImeAnimation : Walker {
  Object* body = nullptr;
  void Created() override {
    const Vec2 up{0, 1.6f};
    object().position = kLeftEdge + up;
    EndPos = kRightEdge + up;
    Speed = 0.06f;
    After(1.5, [] { HotTime_GetReword(); });
  }
  void LateFrame() override {
    constexpr float kOverHeads = 1.5f;  // where a passer-by on the ground has his own
    if (!Walk()) return;
    const float wave = object().position.x * 3;
    body->position.y = kOverHeads + 0.2f * std::sin(wave);
    body->rotation = 8 * std::cos(wave);
    body->scale.y = 1 + 0.14f * std::sin(6 * wave);  // wing beats
  }

  static void HotTime_GetReword() {
    const _Reword_Item& reward = kHotTimeRewards[static_cast<size_t>(Game().HotTime_type)];
    GameManager::Get_Reword({reward});
    UI_Material::ShowUnlessReading(reward.Count, reward.reword);
  }
};

const Template kHotTime(Template::Kind::Thing, "HotTime_Character", [](Object& object) {
  object.SetOrder(Layer::Unit, 2);
  HotTImeAnimation& spirit = object.Add<HotTImeAnimation>();
  constexpr std::array kSpirits{"🧚‍♀️", "🧞‍♂️", "ladders/parrot"};
  Image& image = NewImage(object, kSpirits[Chance("looks").Range(0, 3)], {1.5f, 0}, {});
  image.look.mirror = true;
  spirit.body = &image.object();
  spirit.body->Add<Effect>(EffectLook{.picture = "✨",
                                      .count = 16,
                                      .seconds = 0.8f,
                                      .life = 0.7f,
                                      .speed = 0.8f,
                                      .gravity = -2,
                                      .size = 0.35f,
                                      .loop = true});
});

Routine HotTime_Creation(Object* scene) {
  while (true) {
    co_await RealSeconds(kHotTimeEvery);
    if (Game().Of<GameClock>().is_hot_time) kHotTime.Make(*scene);
  }
}
const OnMainScene kComesBy([](Component& scene) { scene.Start(HotTime_Creation(&scene.object())); });

// The player chooses what the spirit brings.
struct HotTime_Info : PopUp_abstract {
  Part<Tabs> SelectBtn;

  void Started() override {
    PopUp_abstract::Started();
    SelectBtn->Select(static_cast<int>(Game().HotTime_type));
    WhileAlive(SelectBtn->Changed, [this](int choice) {
      Game().HotTime_type = static_cast<HotTime_Type>(choice);
      changed = true;
    });
  }
  void Hidden() override {
    if (std::exchange(changed, false)) Save();
  }
  bool changed = false;
};

const Template kChoice = Popup<HotTime_Info>("핫타임정보", [](Ui& ui, HotTime_Info& popup) {
  Head(ui, {.title = "제목", .about = "설명", .picture = "🔥", .color = theme::kOrange});
  const int day = Now().DayOfWeek();
  ui.Row({.gap = 12}, [&] {
    for (const bool weekend : {false, true}) {
      const bool today = weekend == (day == 0 || day == 6);
      const Box card{.height = 116, .grow = 1, .flow = Flow::Column, .padding = 10, .along = Align::Center};
      ui.Panel(today ? TintedCard(theme::kOrange) : theme::kLockedCard, card, [&] {
        ui.Text(weekend ? "주말" : "평일", theme::kCentered);
        if (today) ui.Text("적용중", theme::Aligned(theme::kLevel, Align::Center));
      });
    }
  });
  ui.Text("선택", theme::kCentered)->Fill(kHotTimeEvery);
  ui.Grid(3, {.gap = 10}, [&] {
    popup.SelectBtn = ui.Tabs();
    for (const _Reword_Item& reward : kHotTimeRewards) {
      const Box cell{.height = 176,
                     .flow = Flow::Column,
                     .gap = 6,
                     .padding = 8,
                     .across = Across::Center,
                     .along = Align::Center};
      popup.SelectBtn->Add(*ui.Button(theme::kBlue, cell, [&] {
        ui.Text({}, theme::kSmall)->Set(GameManager::EnumToString(reward.reword));
        GoodsFrame(ui, reward, 96)->재화테두리->touchable = false;
      }));
    }
  });
});

}  // namespace
