#pragma once
#include "engine/widgets/ui.h"

// The mission window's page with all achievements, and the one that is worn above them.
engine::Object& AchievementPage(engine::Ui& ui, const engine::Box& box);
