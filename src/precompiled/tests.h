#pragma once
// For the tests, also the test library and its most common comparisons.
#include <gtest/gtest.h>

#include "precompiled/game.h"
