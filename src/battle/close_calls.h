#pragma once
#include "prelude.h"

class Monster;

// How close a boss's fight was, in words, for the modes' results and the main stage's banners.
std::string WhatIsLeft(const Monster& boss);  // after a defeat
std::string HowNarrowly(float seconds_left);  // after a victory; empty with time to spare
