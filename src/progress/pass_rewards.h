#pragma once
#include "goods/reword.h"

// What the steps of a pass pay, by turns.
inline constexpr Reword kPassRewards[] = {
    Reword::스피넬,     Reword::커버스톤, Reword::영혼석,   Reword::유물잔해, Reword::찢어진비급서, Reword::어빌리티석,
    Reword::용병의징표, Reword::크리스탈, Reword::바친제물, Reword::황금열쇠, Reword::메리트권,     Reword::디메리트권};
