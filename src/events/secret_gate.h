#pragma once
#include "engine/property.h"

// The secret gate.
class SecretGate {
 public:
};
