#pragma once
#include "prelude.h"

// A player's table is known by its name at the service, which its description gives (`TableOf`).
using TableName = std::string_view;
