#include "engine/sound/synth.h"

#include "engine/base/random.h"

namespace engine::synth {
namespace {

constexpr float kTurn = 2 * std::numbers::pi_v<float>;

float Shape(Tone::Wave wave, float phase) {  // `phase` from 0 to 1
  switch (wave) {
    case Tone::Wave::Square:
      return phase < 0.5f ? 0.6f : -0.6f;
    case Tone::Wave::Triangle:
      return 1 - 4 * std::abs(phase - 0.5f);
    case Tone::Wave::Saw:
      return 0.7f * (1 - 2 * phase);
    case Tone::Wave::Sine:
      break;
  }
  return std::sin(phase * kTurn);
}

}  // namespace

std::vector<float> Render(std::span<const Tone> tones) {
  float seconds = 0;
  for (const Tone& tone : tones) seconds = std::max(seconds, tone.delay + tone.seconds);
  std::vector<float> samples(static_cast<size_t>(seconds * kRate));
  Random random(7);
  for (const Tone& tone : tones) {
    const auto start = static_cast<size_t>(tone.delay * kRate), count = static_cast<size_t>(tone.seconds * kRate);
    float phase = 0, noise = 0, noise_phase = 1;
    for (size_t i = 0; i < count && start + i < samples.size(); ++i) {
      const float part = static_cast<float>(i) / static_cast<float>(count);
      const float step = tone.frequency * std::pow(tone.slide, part) / kRate;
      phase += step;
      phase -= std::floor(phase);
      noise_phase += step * 8;  // a deeper noise changes less often
      if (noise_phase >= 1) {
        noise = random.Range(-1.f, 1.f);
        noise_phase -= std::floor(noise_phase);
      }
      const float attack = std::min(1.f, static_cast<float>(i) / std::max(1.f, tone.attack * kRate));
      samples[start + i] +=
          std::lerp(Shape(tone.wave, phase), noise, tone.noise) * tone.volume * attack * (1 - part) * (1 - part);
    }
  }
  for (float& sample : samples) sample = std::clamp(sample, -1.f, 1.f);
  return samples;
}

}  // namespace engine::synth
