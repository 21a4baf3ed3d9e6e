#pragma once
#include "shell/popup.h"

// What a popup that only tells something has above its buttons: the text "제목", a picture, and its words.
inline engine::Text* NoticeBody(engine::Ui& ui, engine::Picture picture, std::string_view key = "내용") {
  Title(ui, "제목", false);
  ui.Row({.along = engine::Align::Center}, [&] { ui.Image(picture, {.width = 110, .height = 110}); });
  return ui.Text(key, engine::theme::kCentered);
}
