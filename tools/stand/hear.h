#pragma once
#include "engine/sound/audio.h"

// A sound as it is played once, left and right by turns.
std::vector<float> Hear(const engine::Audio::Sound& sound);
