#include "shell/parts/finger_marks.h"

#include "shell/parts/cards.h"

void NameCards(const engine::Object& menu, const std::vector<std::string>& screens) {
  const std::vector<MenuCard*> cards = menu.GetAllBelow<MenuCard>(true);
  for (size_t i = 0; i < screens.size(); ++i) cards.at(i)->button->object().name = screens[i];
}
