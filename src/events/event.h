#pragma once
#include "engine/property.h"

// The running event season.
class Event {
 public:
};
