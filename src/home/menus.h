#pragma once
#include "engine/widgets/ui.h"

// The icons of one side of the main screen, as far as their popups exist.
enum class Side { Left, Right, Header, Bottom };
void MenuIcons(engine::Ui& ui, Side side);
// Whether a popup is one of the menus that lead to other popups, and none of these exists.
bool IsEmptyMenu(std::string_view popup);
