#pragma once
#include "prelude.h"

// Tells that only a newer game may play here, and opens its `page`, or the store's where that is empty.
void AskToUpdate(const std::string& page);
