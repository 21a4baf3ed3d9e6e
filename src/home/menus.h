#pragma once
#include "engine/widgets/ui.h"

// The icons of one side of the main screen.
enum class Side { Left, Right, Header, Bottom };
void MenuIcons(engine::Ui& ui, Side side);
