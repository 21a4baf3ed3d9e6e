#pragma once
#include "engine/widgets/ui.h"
#include "goods/reword.h"

// A popup's first part, in place of a plain Title: a banner in its subject's colour, which tints the window too, with
// the balances of the goods that are spent there.
//
//   Head(ui, {.title = "제목", .about = "설명", .picture = "⚒️", .color = Color::Hex(0xff9a4a), .goods =
//   {Reword::스피넬}});
struct HeadLook {
  std::string_view title, about;  // keys of the builder's table
  engine::Picture picture;
  engine::Color color = engine::theme::kSoft;  // a bright one
  engine::Picture ornament = {};               // strewn across it in place of stars
  std::vector<Reword> goods;
  engine::Ui::Fill beside;  // more for the row of the balances, such as a TimeLeftPill
};

// For what changes while it is open.
struct PopupHead : engine::Component {
  engine::Part<engine::Text> title, about;
  engine::Part<engine::Image> picture;
  engine::Part<engine::Button> close;  // closes the top popup, until OnClick says otherwise
};
PopupHead* Head(engine::Ui& ui, const HeadLook& look);

// Where an InfoButton stands in a popup with a head: beside the close button.
constexpr engine::Box kInfoInHead{.width = 56, .height = 56, .anchor = {1, 0}, .offset = {-102, 38}, .apart = true};
