#pragma once
#include "engine/sound/audio.h"

// Sounds as samples from -1 to 1, one channel.
namespace engine::synth {

constexpr int kRate = 44100;

std::vector<float> Render(std::span<const Tone> tones);

}  // namespace engine::synth
