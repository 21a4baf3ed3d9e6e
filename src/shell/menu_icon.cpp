#include "shell/menu_icon.h"

#include "shell/popup.h"

using namespace engine;

void Common_Icon::Started() {
  button->AddClick([this] { 팝업오픈(); });
}

void Common_Icon::팝업오픈() {
  if (Condition()) PopupManager::Open_PopUP(팝업이름);
}

Image* PictureWithName(Ui& ui, Picture picture, std::string_view name) {
  Image* image = ui.Image(picture, {.width = 46, .height = 46, .offset = {0, -12}});
  Text* text = ui.Text(name, kIconName, {.width = kIconWidth - 2, .height = 28, .anchor = {0.5f, 1}});
  text->wrap = false;
  return image;
}

void DrawIcon(Ui& ui, Common_Icon& icon, Picture picture, std::string_view name, const PanelLook& frame) {
  icon.button = ui.Button({frame, kIconName}, {.fill = true}, [&] {
    if (name.empty()) {
      ui.Image(picture, {.width = 42, .height = 42});
    } else {
      PictureWithName(ui, picture, name);
    }
    icon.알림팝업 = DotOf(ui, icon.팝업이름);
  });
}
