#pragma once
#include "engine/widgets/ui.h"
#include "shell/red_dot.h"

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

// On the bar of the main tabs, which are in reach beside a popup.
struct MainTabs : engine::Component {
  const engine::Button* open = nullptr;  // whose panel is
};

// Fills the place of an icon: a framed picture with its name below, and the red dot of its popup.
constexpr float kIconSize = 78, kIconWidth = 98;  // wider than high, for its name
constexpr engine::TextLook kIconName = engine::theme::Aligned(engine::theme::kOutside, engine::Align::Center);
void DrawIcon(engine::Ui& ui, Common_Icon& icon, engine::Picture picture, std::string_view name,
              const engine::PanelLook& frame = engine::theme::kBluePanel);
// A picture with a name below it, as icons and the tab bar have them.
engine::Image* PictureWithName(engine::Ui& ui, engine::Picture picture, std::string_view name);
