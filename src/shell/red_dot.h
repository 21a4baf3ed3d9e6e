#pragma once
#include "engine/objects/object.h"

namespace engine {
class Ui;
}
class RedDot;

// Says when something waits in a screen (a popup or a page, by its template's name). Every icon, menu row and tab on
// the way to it then shows a red dot. It registers itself, in the feature's file; a screen may have several.
//
//   const DotRule kDot("광산", [] { return Game().Of<MineState>().Mine_Minelral_CompleteCheck(); });
//
// A dot in sight asks once a second. `follow` names what it answers at once: `[](RedDot& dot) { dot.Watch(signal); }`.
class DotRule {
 public:
  DotRule(std::string screen, std::function<bool()> waits, std::function<void(RedDot&)> follow = nullptr);

  // A menu has the dot of a screen that it leads to, while that exists and is open.
  static void LeadsTo(std::string menu, std::string screen, std::function<bool()> open = nullptr);
  static bool Waits(std::string_view screen);
  static std::vector<std::string> Screens();  // all that have a rule
};

// Keeps the dot of a screen up to date, on the button that leads there.
class RedDot : public engine::Component {
 public:
  std::string screen;
  std::function<bool()> open;  // a locked way has no dot
  engine::Object* dot = nullptr;

  template <typename S>
  void Watch(S& signal_or_property) {
    WhileShown(signal_or_property, [this](const auto&...) { Check(); });
  }
  void Check();

  void Created() override;
  void Shown() override;
};

// A dot at the upper right corner of what is being filled, hidden at first.
engine::Object* Dot(engine::Ui& ui);
// The same, shown by the rules of a screen.
engine::Object* DotOf(engine::Ui& ui, std::string screen, std::function<bool()> open = nullptr);
