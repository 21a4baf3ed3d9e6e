#pragma once
#include "engine/property.h"

// The lines of the event's characters.
class Event_ChatList {
 public:
};
