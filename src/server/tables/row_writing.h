#pragma once
#include "engine/base/signal.h"

// Raised before and again after a table writes its row, or tells the row's bytes. Who has lent a record values that
// must never be saved takes them out in between.
inline engine::Signal<> AroundRowWriting;
