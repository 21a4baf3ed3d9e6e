#include "progress/quests/quest_finger.h"

#include "engine/objects/world.h"
#include "shell/popup.h"
#include "shell/red_dot.h"

using namespace engine;

namespace {

constexpr double kAskEvery = 0.3;  // seconds
constexpr int kAbovePopups = 800;
constexpr float kSize = 88, kBounce = 20;

// What a text's letters cover.
Rect LettersOf(Text& text) {
  const Vec2 room = text.Size();
  const float width = std::min(text.NaturalSize(room.x).x, room.x), spare = room.x - width;
  const Align align = text.Look().align;
  const float left = align == Align::Start ? 0 : align == Align::Center ? spare / 2 : spare;
  const Matrix matrix = text.object().WorldMatrix();
  const Vec2 from = matrix * Vec2{left, 0}, to = matrix * Vec2{left + width, room.y};
  return {from.x, from.y, to.x - from.x, to.y - from.y};
}

// How far from the middle of a button the hand stands: with its tip on it, and beside what is written there. Some are
// so large that it would stand on their neighbours.
float Distance(const Button& button, Vec2 side) {
  constexpr float kNear = kSize * 0.6f, kWidest = kSize * 1.3f;
  if (button.object().IsWorld()) return kNear;
  const Vec2 size = button.object().GetRect().Size();
  const float half = (side.x == 0 ? size.y : size.x) / 2;
  return half > kWidest ? kNear : std::max(kNear, half + kSize / 4);
}

Vec2 HandPlace(const Button& button, Vec2 side, float bounce) {
  const Vec2 middle = ScreenPlace(button.object(), World::Get().camera);
  return middle + side * (Distance(button, side) + kBounce * bounce);
}

float Area(const Rect& rect) { return rect.width * rect.height; }

// The side of a button from which the hand covers the least text, and stays on the screen.
Vec2 ClearestSide(const Button& target) {
  constexpr float kItsOwn = 10;  // what the button says counts more than what stands around it
  const Object* popup = PopupManager::Top();
  std::vector<std::pair<Rect, float>> letters;
  for (Text* text : (popup ? *popup : World::Get().Kept()).GetAllBelow<Text>()) {
    letters.emplace_back(LettersOf(*text), text->object().GetAbove<Button>() == &target ? kItsOwn : 1);
  }
  const auto covered = [&](Vec2 side) {
    const Vec2 middle = HandPlace(target, side, 0.5f);
    const Rect hand{middle.x - kSize / 2, middle.y - kSize / 2, kSize, kSize};
    float area = 10 * (kSize * kSize - Area(hand.Intersect({0, 0, kScreen.x, kScreen.y})));
    for (const auto& [rect, weight] : letters) area += weight * Area(hand.Intersect(rect));
    return area;
  };
  return std::ranges::min(std::array{Vec2{0, 1}, Vec2{0, -1}, Vec2{1, 0}, Vec2{-1, 0}}, {}, covered);
}

// One beyond a list's edge only where none is in sight.
Button* FirstOf(std::vector<Button*> buttons, const std::function<bool(const Button&)>& fits) {
  std::erase_if(buttons, [&](Button* button) { return !fits(*button); });
  auto found = std::ranges::find_if(buttons, [](Button* button) { return CanBeTapped(*button); });
  if (found == buttons.end())
    found = std::ranges::find_if(buttons, [](Button* button) { return ListToMove(button->object()); });
  return found == buttons.end() ? nullptr : *found;
}

bool LeadsTo(const Button& button, std::string_view screen) {
  const RedDot* dot = button.Get<RedDot>();
  return button.object().name == screen || (dot && dot->screen == screen);
}

// It may stand in a row that its list hasn't built yet.
Button* MainButton(const Object& screen) {
  const auto fits = [](const Button& button) { return LeadsTo(button, kGoOn) || button.IsMain(); };
  const auto find = [&] { return FirstOf(screen.GetAllBelow<Button>(), fits); };
  if (Button* found = find()) return found;
  const bool beyond = std::ranges::any_of(screen.GetAllBelow<ListBase>(), [&](ListBase* list) {
    return list->BuildBeyond([&](const Object& row) {
      return std::ranges::any_of(row.GetAllBelow<Button>(), [&](const Button* button) { return fits(*button); });
    });
  });
  return beyond ? find() : nullptr;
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
    if (const Object* screen = OpenScreen(name)) return MainButton(*screen);
    Button* entry = FirstOf(buttons, [name](const Button& button) { return LeadsTo(button, name); });
    if (!entry) continue;
    const Object* page = PageOf(*entry);
    return page ? MainButton(*page) : entry;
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
      list_ = target_ ? ListToMove(target_->object()) : nullptr;
      if (!target_ || list_) continue;
      const Vec2 place = ScreenPlace(target_->object(), World::Get().camera);
      if ((place - chosen_at_).Length() < kSize / 2) continue;
      chosen_at_ = place;
      from_ = ClearestSide(*target_);
    }
  });
}

void QuestFinger::ScrollThere() {
  target_ = find();
  if (Scroll* list = target_ ? ListToMove(target_->object()) : nullptr) list->ScrollTo(target_->object());
}

// From the list's edge beyond which the target lies, as his finger would draw it in.
void QuestFinger::ShowPull(const Scroll& list) {
  constexpr double kSeconds = 1.5;
  constexpr float kWay = 170;
  const Camera& camera = World::Get().camera;
  const Vec2 middle = ScreenPlace(list.object(), camera), beyond = ScreenPlace(target_->object(), camera) - middle;
  const Vec2 half = list.object().GetRect().Size() * 0.5f;
  const Vec2 edge = list.sideways ? Vec2{std::copysign(half.x, beyond.x), 0} : Vec2{0, std::copysign(half.y, beyond.y)};
  const auto share = static_cast<float>(std::fmod(World::Get().clock().Seconds(), kSeconds) / kSeconds);
  const Vec2 place = middle + edge * (1 - (kSize / 2 + kWay * Eased(Ease::InOut, share)) / edge.Length());
  hand->object().rotation = 0;
  hand->object().alpha = std::min(1.f, 4 * (1 - share));
  hand->object().position = place - Vec2{kSize, kSize} * 0.5f;
}

void QuestFinger::LateFrame() {
  const bool points = target_ && target_->object().IsVisible();
  hand->object().Show(points);
  if (!points) return;
  if (list_) return ShowPull(*list_);
  hand->object().alpha = 1;
  const double time = World::Get().clock().Seconds();
  const double beat = std::abs(std::sin(time * 5)), rest = std::max(0.0, std::sin(time * 2) * 4 - 3);
  const auto bounce = static_cast<float>(target_->object().Get<HoldHere>() ? rest : beat);
  hand->object().rotation = from_.x == 0 ? 90 - 90 * from_.y : -90 * from_.x;
  hand->object().position = HandPlace(*target_, from_, bounce) - Vec2{kSize, kSize} * 0.5f;
}
