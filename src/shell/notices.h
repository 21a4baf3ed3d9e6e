#pragma once
#include "prelude.h"

// A short notice over everything else, which fades by itself.
void ShowNotice(const std::string& message);
