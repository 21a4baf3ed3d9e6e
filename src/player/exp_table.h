#pragma once
#include "prelude.h"

// The exp that it takes to leave a hero level.
uint64_t Exp_Table(int level);
