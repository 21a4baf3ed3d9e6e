#pragma once
#include "engine/property.h"

// The settings of this device.
class LocalData {
 public:
};
