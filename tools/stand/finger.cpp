// What a stand's player taps and sees.
#include "engine/widgets/second_tap.h"
#include "shell/menu_icon.h"
#include "shell/popup.h"
#include "stand/stand.h"

using namespace engine;

namespace {

std::string WithoutTags(std::string text) {
  for (const char* tag : {"<color=", "</color"}) {
    for (size_t at; (at = text.find(tag)) != std::string::npos && text.find('>', at) != std::string::npos;) {
      text.erase(at, text.find('>', at) - at + 1);
    }
  }
  return text;
}

// The label, and in the English game all that this Korean text becomes there.
std::set<std::string> Spellings(std::string_view label) {
  std::set<std::string> spellings{WithoutTags(std::string(label))};
  Texts& texts = Texts::Get();
  if (texts.Selected() == Texts::Language::Korean) return spellings;
  for (const std::string& table : texts.Tables()) {
    for (const std::string& key : texts.Keys(table)) {
      texts.Select(Texts::Language::Korean);
      const bool same = WithoutTags(texts.Find(table, key)) == label;
      texts.Select(Texts::Language::English);
      if (same) spellings.insert(WithoutTags(texts.Find(table, key)));
    }
  }
  return spellings;
}

using Labelled = std::pair<std::string, TouchTarget*>;

// All labels below an object, with the widgets that bear them.
void AddLabels(const Object& root, std::vector<Labelled>& labels) {
  const auto add = [&](const std::string& label, TouchTarget* widget) {
    if (widget && !dynamic_cast<Scroll*>(widget) && !label.empty()) labels.emplace_back(label, widget);
  };
  for (Text* text : root.GetAllBelow<Text>()) add(WithoutTags(text->Get()), text->object().GetAbove<TouchTarget>());
  for (Image* image : root.GetAllBelow<Image>()) {
    if (image->Get()) add(image->Get().Name(), image->object().GetAbove<TouchTarget>());
  }
  for (Common_Icon* icon : root.GetAllBelow<Common_Icon>()) add(icon->팝업이름, icon->button.Get());
  for (TouchTarget* widget : root.GetAllBelow<TouchTarget>()) add(widget->object().name, widget);
}

void ScrollTo(Scroll& list, Object& object) {
  const Rect window = list.object().GetRect(), rect = object.GetRect();
  const Vec2 middle = list.object().WorldMatrix().Back(object.WorldMatrix() * Vec2{rect.width / 2, rect.height / 2});
  const float at = list.sideways ? middle.x : middle.y, room = list.sideways ? window.width : window.height;
  if (at < 0 || at > room) list.SetOffset(list.Offset() + at - room / 2);
}

const Graphic* TouchedAt(TouchTarget& widget) {
  World& world = World::Get();
  return FindTouched(ScreenPlace(widget.object(), world.camera), world.Kept(), world.Scene(), world.camera);
}

// For a message: the named objects to which belongs what is touched in a widget's place.
std::string CoverOf(TouchTarget& widget) {
  std::string names = "something";
  const Graphic* touched = TouchedAt(widget);
  for (const Object* object = touched ? &touched->object() : nullptr; object; object = object->Parent()) {
    if (!object->name.empty()) names += " of " + object->name;
  }
  return names;
}

}  // namespace

// Whether a finger gets at it.
bool Stand::Reach(TouchTarget& widget) {
  for (Object* above = widget.object().Parent(); above; above = above->Parent()) {
    if (Scroll* list = above->Get<Scroll>()) ScrollTo(*list, widget.object());
  }
  const Graphic* touched = TouchedAt(widget);
  return touched && touched->object().GetAbove<TouchTarget>() == &widget;
}

void Stand::Tap(TouchTarget& widget, int held) {
  if (!Reach(widget)) throw std::runtime_error("something else is touched there");
  const Ref<Object> object = &widget.object();
  const Vec2 place = ScreenPlace(*object, world.camera);
  // He looks at what he taps.
  while (SecondTap::Rests(&widget, place)) Frames(1);
  world.touch.Press(place);
  Frames(held);
  // The finger goes along with a panel that is still sliding in.
  world.touch.Release(object && object->IsVisible() ? ScreenPlace(*object, world.camera) : place);
  Frames(1);
}

void Stand::Tap(const Object& within, std::string_view label, int held) { TapAmong({&within}, label, held); }

void Stand::Tap(std::string_view label, int held) {
  Frames(1);  // a popup that was just opened is on top only now
  if (const Object* popup = PopupManager::Top()) return Tap(*popup, label, held);
  TapAmong({&world.Kept(), &world.Scene()}, label, held);
}

void Stand::TapAmong(std::vector<const Object*> roots, std::string_view label, int held) {
  std::vector<Labelled> labels;
  for (const Object* root : roots) AddLabels(*root, labels);
  const std::set<std::string> wanted = Spellings(label);
  TouchTarget* covered = nullptr;
  for (const auto& [text, widget] : labels) {
    if (!wanted.contains(text)) continue;
    if (Reach(*widget)) return Tap(*widget, held);
    covered = widget;
  }
  if (const Object* fold = world.FindName("메뉴버튼"); fold && !covered && fold->Get<Button>()->icon->Get() == "🔽") {
    Tap(*fold->Get<Button>());  // what he doesn't know yet lies there
    Frames(1);
    return TapAmong(std::move(roots), label, held);
  }
  if (covered) throw std::runtime_error(Format("{0} lies over \"{1}\"", CoverOf(*covered), std::string(label)));
  std::string others;
  for (const auto& [text, widget] : labels) others += " \"" + text + '"';
  throw std::runtime_error(Format("nothing is labelled \"{0}\", but there are{1}", std::string(label), others));
}

bool Stand::Shows(std::string_view text) {
  const std::string wanted = WithoutTags(std::string(text));
  return std::ranges::any_of(world.FindAll<Text>(), [&](Text* shown) { return WithoutTags(shown->Get()) == wanted; });
}

bool Stand::ShowsPart(std::string_view part) {
  const std::string wanted = WithoutTags(std::string(part));
  return std::ranges::any_of(world.FindAll<Text>(),
                             [&](Text* shown) { return WithoutTags(shown->Get()).contains(wanted); });
}

std::string Stand::Notice() {
  const Object* oldest = world.FindName("알림팝업");
  if (!oldest) return {};
  std::string newest;
  for (const auto& notice : oldest->Parent()->Children()) {
    if (notice->name == oldest->name && notice->IsVisible()) newest = notice->GetBelow<Text>()->Get();
  }
  return newest;
}

std::string Stand::TopPopup() {
  const Object* popup = PopupManager::Top();
  return popup ? popup->name : std::string();
}
