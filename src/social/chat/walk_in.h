#pragma once
#include "prelude.h"

// Has a player who joined the chat walk across the scene, under his name and as he looks.
void WalkIn(const std::string& nickname, const std::string& player);
