#pragma once
#include "engine/property.h"

// The season's second record.
class Event2 {
 public:
};
