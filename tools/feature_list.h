#pragma once
#include "stand/feature.h"

// Every growth system, lock and ladder of the game. They read the records of the moment, so they outlast a restart.
std::vector<Feature> AllFeatures();
