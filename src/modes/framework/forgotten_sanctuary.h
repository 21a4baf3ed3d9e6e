#pragma once
#include "engine/property.h"

// The forgotten sanctuary.
class ForgottenSanctuary {
 public:
};
