#pragma once
#include "engine/widgets/ui.h"

// An icon of the main screen. A tap opens its popup, if its condition holds.
class Common_Icon : public engine::Component {
 public:
  std::string 팝업이름;
  engine::Part<engine::Button> button;
  engine::Part<engine::Object> 알림팝업;  // the red dot

  virtual bool Condition() { return true; }
  virtual void 팝업오픈();

  void Started() override;
};

// Fills the place of an icon: a framed picture with its name below, and a red dot.
constexpr float kIconSize = 78, kIconWidth = 98;  // wider than high, for its name
constexpr engine::TextLook kIconName = engine::theme::Aligned(engine::theme::kOutside, engine::Align::Center);
void DrawIcon(engine::Ui& ui, Common_Icon& icon, engine::Picture picture, std::string_view name,
              const engine::PanelLook& frame = engine::theme::kBluePanel);
// A picture with a name below it, as icons and the tab bar have them.
engine::Image* PictureWithName(engine::Ui& ui, engine::Picture picture, std::string_view name);
// A dot at the upper right corner of what is being filled, hidden at first.
engine::Object* Dot(engine::Ui& ui);

// The icons of one side of the main screen, as far as their popups exist.
enum class Side { Left, Right, Header, Bottom };
void MenuIcons(engine::Ui& ui, Side side);
// Whether a popup is one of the menus that lead to other popups, and none of these exists.
bool IsEmptyMenu(std::string_view popup);
