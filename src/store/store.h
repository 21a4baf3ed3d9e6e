#pragma once
#include "engine/property.h"

// Everything that was bought: limits, tickets, passes and mileage.
class Store {
 public:
};
