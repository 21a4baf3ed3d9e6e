#pragma once
#include "engine/widgets/ui.h"

// Tells who leaves what a night away will pay him, and what else he can look forward to.
void Goodbye(engine::Ui& ui);
