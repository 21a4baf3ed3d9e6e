#include "progress/quests/quest_finger.h"

#include "engine/objects/world.h"
#include "shell/parts/cards.h"
#include "shell/popup.h"
#include "shell/red_dot.h"

using namespace engine;

namespace {

constexpr double kAskEvery = 0.3;  // seconds
constexpr int kAbovePopups = 800;
constexpr float kSize = 88;

Button* FirstOf(const std::vector<Button*>& buttons, const std::function<bool(const Button&)>& fits) {
  const auto found =
      std::ranges::find_if(buttons, [&](Button* button) { return fits(*button) && CanBeTapped(*button); });
  return found == buttons.end() ? nullptr : *found;
}

bool LeadsTo(const Button& button, std::string_view screen) {
  const RedDot* dot = button.Get<RedDot>();
  return button.object().name == screen || (dot && dot->screen == screen);
}

Button* GoldenButton(const Object& screen) {
  return FirstOf(screen.GetAllBelow<Button>(),
                 [](const Button& button) { return LeadsTo(button, kGoOn) || IsGolden(button); });
}

// The top popup, if the button is its selected tab, which has led to its page already.
const Object* PageOf(const Button& button) {
  for (const Tabs* bar : World::Get().FindAll<Tabs>()) {
    if (bar->Selected() >= 0 && &bar->At(static_cast<size_t>(bar->Selected())) == &button) return PopupManager::Top();
  }
  return nullptr;
}

const Object* OpenScreen(std::string_view name) {
  if (const Object* popup = PopupManager::Top(); popup && popup->name == name) return popup;
  const Object* found = World::Get().FindName(name);
  return found && !found->Get<Button>() ? found : nullptr;
}

}  // namespace

Button* NextOnWay(const QuestWay& way) {
  if (way.empty()) return nullptr;
  const std::vector<Button*> buttons = World::Get().FindAll<Button>();
  for (const std::string_view name : way | std::views::reverse) {
    if (const Object* screen = OpenScreen(name)) return GoldenButton(*screen);
    Button* entry = FirstOf(buttons, [name](const Button& button) { return LeadsTo(button, name); });
    if (!entry) continue;
    const Object* page = PageOf(*entry);
    return page ? GoldenButton(*page) : entry;
  }
  return nullptr;
}

Button* BackFromWay(const QuestWay& way) {
  const Object* popup = PopupManager::Top();
  if (!popup || std::ranges::count(way, popup->name) == 0) return nullptr;
  return FirstOf(popup->GetAllBelow<Button>(), [](const Button& button) {
    return LeadsTo(button, kGoOn) || (button.label && button.label->Get() == "×");
  });
}

Button* InResult(std::string_view name) {
  const Object* result = PopupManager::Top();
  if (!result) return nullptr;
  return FirstOf(result->GetAllBelow<Button>(), [name](const Button& button) { return LeadsTo(button, name); });
}

void NameCards(const Object& menu, const std::vector<std::string>& screens) {
  const std::vector<MenuCard*> cards = menu.GetAllBelow<MenuCard>(true);
  for (size_t i = 0; i < screens.size(); ++i) cards.at(i)->button->object().name = screens[i];
}

QuestFinger* MakeQuestFinger() {
  return &World::Get().Kept().NewChild<QuestFinger>("finger", [](Object& canvas, QuestFinger& finger) {
    canvas.SetSpace(Space::Canvas);
    canvas.SetOrder(Layer::PoPUp, kAbovePopups);
    finger.hand = Ui(canvas, {}).Image("progress/hand", {.width = kSize, .height = kSize, .anchor = {0, 0}});
    finger.hand->object().Hide();
  });
}

void QuestFinger::Shown() {
  Start([this]() -> Routine {
    while (true) {
      co_await RealSeconds(kAskEvery);
      target_ = find();
    }
  });
}

void QuestFinger::LateFrame() {
  const bool points = target_ && target_->object().IsVisible();
  hand->object().Show(points);
  if (!points) return;
  const World& world = World::Get();
  const Vec2 place = ScreenPlace(target_->object(), world.camera);
  // At the screen's lower edge it comes from above.
  const float side = place.y + 2 * kSize > kScreen.y ? -1 : 1;
  const auto bounce = static_cast<float>(std::abs(std::sin(World::Get().clock().Seconds() * 5)));
  hand->object().rotation = side > 0 ? 0 : 180;
  hand->object().position = place + Vec2{-kSize / 2, side * (kSize * 0.6f + 20 * bounce) - kSize / 2};
}
