#include "shell/popup.h"

#include "engine/base/log.h"
#include "engine/widgets/by_hand.h"
#include "engine/widgets/second_tap.h"
#include "shell/countdown_popup.h"
#include "shell/menu_icon.h"
#include "shell/on_top.h"
#include "shell/sound_manager.h"

using namespace engine;

namespace {

constexpr int kFirstOrder = 3;
constexpr int kEndOfRun = 1;  // under the open chat, too

// The canvases of the open popups, the last opened at the end. One that is gone by another way doesn't count.
std::vector<Ref<Object>>& Stack() {
  static std::vector<Ref<Object>> stack;
  std::erase_if(stack, [](const Ref<Object>& blocker) { return !blocker; });
  return stack;
}

struct Unasked : Component {};  // on what has opened by itself

// The end of a run leads away from all that he has open there, so that comes first. In the main scene it was played in
// a popup, in whose place its end stands.
bool WaitsForHim(const Object& blocker) {
  return blocker.Get<Unasked>() && blocker.Child(1).Get<EndOfRun>() && World::Get().SceneName() != "MainScene";
}

// Belongs to a panel that is shown over a veil.
struct PanelVeil : Component {
  Ref<Object> veil;
};

// The main tab that can be seen there beside the popups; may be none.
Button* MainTabAt(Vec2 point) {
  World& world = World::Get();
  const Graphic* touched = FindTouched(point, world.Kept(), world.Kept(), world.camera);
  Button* button = touched ? touched->object().GetAbove<Button>() : nullptr;
  return button && button->object().GetAbove<MainTabs>() ? button : nullptr;
}
bool LeadsTo(const Button& tab, const Object& popup) {
  const Common_Icon* icon = tab.object().GetAbove<Common_Icon>();
  return icon && icon->팝업이름 == popup.name;
}

// A click beside a popup closes it like its ×, unless it has opened by itself or would take what the player has
// written. On a main tab it leads on to that, also from under further popups, and from under one that the × has opened.
struct PopupVeil : ClickTarget {
  const Object& Popup() const { return object().Parent()->Child(1); }

  void Released(bool inside) override {
    const Ref<Object> blocker = object().Parent();
    if (!inside || blocker->Get<Unasked>()) return;
    if (std::ranges::any_of(Popup().GetAllBelow<Input>(), [](Input* field) { return field->IsWritten(); })) return;
    const Vec2 point = World::Get().touch.Point();
    Button *out = FindWayOut(), *tab = MainTabAt(point);
    const bool was_there = !tab || LeadsTo(*tab, Popup());
    if (out) out->Click();
    if (was_there || blocker) return;
    TouchTarget* below = TargetAt(point);
    if (below == tab && tab->object().GetAbove<MainTabs>()->open != tab) tab->Click();
    if (auto* veil = dynamic_cast<PopupVeil*>(below); veil && !LeadsTo(*tab, veil->Popup())) veil->Released(true);
  }
};

void WindowChanges(bool comes) {
  SecondTap::Window(comes);
  if (comes || ByHand::Acts()) SoundManager::Effect_Play(System_Type::팝업오픈);
}

void CloseNow(Object& blocker) {
  WindowChanges(false);
  blocker.Destroy();
}

}  // namespace

void PopUp_abstract::Started() {
  Log("popup: " + object().name);  // .ci/play waits for these lines
  PopupManager::Push_PopUp(*object().Parent());
  if (object().Parent()->Get<Unasked>() && World::Get().touch.wants_keyboard) return;  // he goes on writing
  // The keys go to its first field, if that is to be filled, and no longer to one that lies under it.
  World::Get().touch.FocusTaken();
  const auto fields = object().GetAllBelow<Input>();
  const auto first = std::ranges::find_if(fields, [](Input* field) { return field->object().IsVisible(); });
  if (first != fields.end() && (*first)->Get().empty()) (*first)->Focus();
}

void PopUp_abstract::CloseButton() {
  if (PopupManager::Count() > 0) PopupManager::Close_PopUp();  // two taps may come before it is gone
}

void PopUp_abstract::Close() { CloseNow(*object().Parent()); }

Object& PopUp_abstract::Veil() { return object().Parent()->Child(0); }

Object& PopupManager::Open_PopUP_WithObj(const std::string& name) {
  const Template* found = Template::Find(name);
  if (!found || found->GetKind() != Template::Kind::Popup) {
    throw std::out_of_range(name + "은 존재하지 않는 팝업 이름입니다.");
  }
  Object* popup = nullptr;
  World::Get().Scene().NewChild(name, [&](Object& blocker) {
    blocker.SetSpace(Space::Canvas);
    blocker.SetOrder(Layer::PoPUp, Get_SortOrder());
    Object& veil = Ui(blocker, name).Panel(theme::kVeil, {.fill = true})->object();
    veil.name = "Block";
    veil.Add<PopupVeil>();
    veil.Add<WayOut>();
    popup = &found->Make(blocker);
    if (!ByHand::Acts()) blocker.Add<Unasked>();
    WindowChanges(true);
    if (WaitsForHim(blocker)) blocker.SetOrder(Layer::PoPUp, kEndOfRun);
  });
  return *popup;
}

bool PopupManager::Exists(std::string_view name) {
  const Template* found = Template::Find(name);
  return found && found->GetKind() == Template::Kind::Popup;
}

void PopupManager::Push_PopUp(Object& blocker) {
  std::vector<Ref<Object>>& stack = Stack();
  if (WaitsForHim(blocker)) return void(stack.emplace(stack.begin(), &blocker));
  blocker.SetOrder(Layer::PoPUp, Get_SortOrder());
  stack.emplace_back(&blocker);
}

void PopupManager::Close_PopUp() {
  if (Stack().empty()) throw std::logic_error("현재 스택에 존재하는 팝업이 없습니다.");
  CloseNow(*Stack().back());
}

void PopupManager::AllClose_PopUp() {
  while (!Stack().empty()) Close_PopUp();
}

void PopupManager::Clear_PopUp() {
  std::erase_if(Stack(), [](const Ref<Object>& blocker) { return blocker->Parent() == &World::Get().Scene(); });
}
int PopupManager::Get_SortOrder() { return static_cast<int>(Stack().size()) + kFirstOrder; }
size_t PopupManager::Count() { return Stack().size(); }
Object* PopupManager::Top() { return Stack().empty() ? nullptr : &Stack().back()->Child(1); }

void Popup_On(Object& panel) {
  PanelVeil* own = panel.Get<PanelVeil>();
  if (!own) own = &panel.Add<PanelVeil>();
  if (own->veil) return;
  Ui ui(*panel.Parent(), {});
  PanelLook look = theme::kVeil;
  if (const Panel* sheet = panel.Parent()->Get<Panel>()) look.radius = sheet->look.radius;
  Object& veil = ui.Panel(look, {.fill = true, .apart = true})->object();
  veil.name = "Block";
  own->veil = &veil;
  panel.GetLayout().box.apart = true;
  WindowChanges(true);
  panel.ToFront();
  panel.Show();
}

void Popup_Off(Object& panel) {
  if (PanelVeil* own = panel.Get<PanelVeil>(); own && own->veil) {
    own->veil->Destroy();
    WindowChanges(false);
  }
  panel.Hide();
}

Text* Title(Ui& ui, std::string_view key, bool closes) {
  static constexpr ButtonLook kCross{
      theme::kBluePanel,
      {.size = 40, .outline = theme::kInk, .outline_width = 2, .bold = true, .align = Align::Center}};
  Text* title = nullptr;
  ui.Free({.height = 60}, [&] {
    title = ui.Text(key, theme::kTitle, {.width = 470, .height = 56});
    if (closes)
      BackButton(*ui.Button("×", kCross, {.width = 56, .height = 56, .padding = {8, 4}, .anchor = {1, 0.5f}}));
  });
  return title;
}

void BackButton(Button& button) {
  button.AddClick([&button] {
    if (PopUp_abstract* popup = button.object().GetAbove<PopUp_abstract>()) popup->Close();
  });
  button.object().Add<WayOut>();
}

void BackButton(Button& button, Object& panel) {
  button.AddClick([&panel] { Popup_Off(panel); });
  button.object().Add<WayOut>();
}
