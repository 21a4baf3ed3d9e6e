#pragma once
#include "engine/widgets/ui.h"

// The button that explains a mode. Its panel opens by itself on the player's first visit, which is remembered, and then
// tells only the first paragraph.
class InfoButton_abstract : public engine::Component {
 public:
  engine::Part<engine::Button> InfoBtn, InfoBtnClose;
  engine::Part<engine::Object> Info;
  engine::Part<engine::Text> text;
  // What remembers the visit (a field of ModeVisits); a mode without one explains itself only when asked.
  engine::Property<int>* seen = nullptr;

  void 정보창열기();  // on a first visit

  void Started() override;

 private:
  bool first_visit_ = false;
};

// The button, and its panel with a title, a text and a close button. Both texts are keys of the builder's table. It is
// built in the screen's outermost part, over which the panel lies; a popup has it in its upper left corner.
InfoButton_abstract* InfoButton(engine::Ui& ui, engine::Property<int>* seen, std::string_view title,
                                std::string_view text,
                                const engine::Box& box = {
                                    .width = 56, .height = 56, .anchor = {0, 0}, .offset = {26, 28}, .apart = true});
