#pragma once
#include "prelude.h"

// Whether the system of a stand's machine says that the network has set its date.
inline std::atomic<bool> is_date_set_by_network = false;
