#pragma once
#include "engine/widgets/ui.h"
#include "goods/popup_head.h"
#include "growth/relics/relic_bonus.h"

// The window of the relic menu's screens, which is wider than most.
constexpr engine::Box kRelicWindow{.width = 700, .flow = engine::Flow::Column, .gap = 12, .padding = 16};
// The head of an entry of the menu, in that entry's colour.
PopupHead* RelicHead(engine::Ui& ui, const char* popup, std::vector<Reword> goods);

// Something that raises a stat, with a bar towards its cap. The small shapes show only what they have room for.
class BonusTile : public engine::Component {
 public:
  enum class Shape {
    Plate,    // small, two beside each other
    Plaque,   // small, three beside each other
    Exhibit,  // on a pedestal
    Row,      // with room for buttons at its end
  };
  struct Face {
    engine::Picture picture;
    std::string name, stat, values;
    int done = 0, total = 1;
    std::string progress;  // on the bar, in place of "3 / 10"
    bool closed = false;
  };
  static Face FaceOf(const RelicRow& row, int points, int cap);

  void Show(const Face& face);
  void Light(bool on);  // its border
  void Celebrate();     // after a purchase

  engine::Color color;
  engine::Part<engine::Panel> panel;
  engine::Part<engine::Object> stage, lock;  // a figure may stand on the stage in place of the picture
  engine::Part<engine::Image> picture;
  engine::Part<engine::Text> name, stat, values, progress, level;
  engine::Part<engine::Slider> bar;

 private:
  bool closed_ = false;
};
BonusTile* BonusTileOf(engine::Ui& ui, BonusTile::Shape shape, engine::Color color,
                       const engine::Ui::Fill& action = nullptr);

// "30% → 60%"; without a next value, the first alone.
std::string BonusStep(const RelicBonus& bonus, const RelicBonus::Value& now, std::optional<RelicBonus::Value> next);
