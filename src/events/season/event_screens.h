#pragma once
#include "engine/widgets/ui.h"
#include "events/season/event_widgets.h"
#include "progress/goal_row.h"
#include "shell/game_manager.h"
#include "shell/parts/reveal.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"

// What the files of the events' screens have in common.

// A popup of the fair: a wide window whose texts are keys of a table that several popups share.
template <typename T, typename F>
engine::Template EventPopup(std::string name, std::string table, F fill, std::function<void(T&)> example = nullptr) {
  const auto with_table = [table, fill](engine::Ui& own, T& popup) {
    engine::Ui ui(own.Here(), table);
    fill(ui, popup);
  };
  return Popup<T>(std::move(name), with_table, example, kWideWindow);
}

// A button that shows a draw's odds; while the draw is shown, "Skip" lies over it, clear of the price that he may be
// about to tap when it ends.
Reveal* OddsOrSkip(engine::Ui& ui, float width, std::function<void()> show_odds);

// A picture with light behind it.
engine::Image* Spotlit(engine::Ui& ui, engine::Picture picture, float size, const engine::Color& light);
