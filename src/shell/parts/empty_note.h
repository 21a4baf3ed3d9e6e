#pragma once
#include "engine/widgets/ui.h"

// What stands in the middle of a list without rows. Hidden at first.
inline engine::Object* EmptyNote(engine::Ui& ui, const char* picture, std::string_view key) {
  engine::Object* note = ui.Column({.width = 500, .gap = 14, .across = engine::Across::Center}, [&] {
    ui.Image(picture, {.width = 120, .height = 120});
    ui.Text(key, engine::theme::kCentered);
  });
  note->Hide();
  return note;
}
