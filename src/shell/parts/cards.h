#pragma once
#include "engine/widgets/ui.h"

// The cards of which most screens are lists. Their texts are given in the player's language, not as keys.

// Lies over what is being filled, takes its touches and says what opens it. Hidden at first.
class LockCover : public engine::Component {
 public:
  void Set(const std::string& condition);  // empty: it is open
  engine::Part<engine::Text> text;
};
LockCover* CoverWithLock(engine::Ui& ui);

// "120% → 135%" with the second in green; without a next value, the first alone.
std::string NowAndNext(const std::string& now, const std::string& next);

// Something that is raised level by level, as a row of a list. `action` puts its button at the right end:
//
//   row.cell = LevelRow(ui, [&] { row.price = PriceButton(ui); });
//   …
//   cell->Show({.picture = "💪", .name = name, .level = 3, .max_level = 10, .now = "30%", .next = "40%"});
class LevelCell : public engine::Component {
 public:
  static constexpr float kHeight = 124;
  struct Face {
    engine::Picture picture;
    std::string name;
    int level = 0;
    int max_level = 0;                   // with one, a bar leads to it, and there "MAX" stands in the action's place
    std::string now, next;               // the values
    std::string lock;                    // what opens it; empty when it is open
    std::optional<engine::Color> color;  // of the frame
  };
  void Show(const Face& face);
  void Celebrate();  // after a purchase

  engine::Part<engine::Panel> frame;
  engine::Part<engine::Image> picture;
  engine::Part<engine::Text> name, level, values, full;
  engine::Part<engine::Slider> bar;
  engine::Part<engine::Object> action;
  engine::Part<LockCover> cover;
};
LevelCell* LevelRow(engine::Ui& ui, const engine::Ui::Fill& action = nullptr,
                    const engine::Box& box = {.height = LevelCell::kHeight});

// An entry of a menu or hub. A tap on a locked one tells what opens it.
class MenuCard : public engine::Component {
 public:
  enum class Shape { Row, Tile };
  struct Face {
    engine::Picture picture;
    std::string name, about;
    engine::Color color = engine::theme::kSoft;  // of its subject
    std::string lock;                            // what opens it; empty when it is open
    int done = 0, total = 0;                     // with a total, a bar that says "9 / 15"
    bool dot = false;
  };
  void Show(const Face& face);
  std::function<void()> open;

  engine::Part<engine::Button> button;
  engine::Part<engine::Panel> frame;
  engine::Part<engine::Image> picture;
  engine::Part<engine::Text> name, about, progress;
  engine::Part<engine::Slider> bar;
  engine::Part<engine::Object> lock, dot;

  void Created() override;

 private:
  std::string condition_;
};
MenuCard* MenuCardOf(engine::Ui& ui, MenuCard::Shape shape);

// A whole menu: rows, or with several columns tiles. It is as high as its cards and scrolls beyond `most_height`; it
// opens at its first dot. While it is shown it asks for the faces again and again, so that locks, progress and dots
// follow the game by themselves.
//
//   MenuCards(ui, {{.face = [] { return MenuCard::Face{.picture = "🗿", .name = …}; },
//                   .open = [] { PopupManager::Open_PopUP("조각상"); }}}, 2);
struct MenuEntry {
  std::function<MenuCard::Face()> face;
  std::function<void()> open;
};
engine::Scroll* MenuCards(engine::Ui& ui, std::vector<MenuEntry> entries, int columns = 1, float most_height = 980);
