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

// How an instrument sounds: overtones, and how fast a note dies away.
struct Instrument {
  std::array<float, 4> overtones;
  float fade;    // to a third, in 1/s
  float attack;  // in seconds
};
constexpr Instrument kBell{{1, 0.35f, 0.12f, 0.05f}, 3.2f, 0.004f};
constexpr Instrument kHarp{{1, 0.2f, 0.15f, 0}, 5, 0.003f};
constexpr Instrument kBass{{1, 0.5f, 0.1f, 0}, 2.2f, 0.01f};
constexpr Instrument kPad{{1, 0.12f, 0, 0}, 0.7f, 0.35f};

// Notes that ring on past the end go on at the beginning.
class Loop {
 public:
  explicit Loop(float seconds) : samples_(static_cast<size_t>(seconds * kRate)) {}

  void Play(const Instrument& instrument, float start, float length, int note, float volume) {
    const float frequency = 440 * std::exp2(static_cast<float>(note - 69) / 12);
    const auto count = std::min(static_cast<size_t>((length + 0.3f) * kRate), samples_.size());
    size_t at = static_cast<size_t>(start * kRate) % samples_.size();
    const float step = kTurn * frequency / kRate, fade = std::exp(-instrument.fade / kRate);
    float level = volume;
    // Each overtone is a point that turns around a circle, which is cheaper than a sine a sample.
    std::array<std::array<float, 2>, 4> points, turns;
    for (size_t i = 0; i < points.size(); ++i) {
      points[i] = {instrument.overtones[i], 0};
      turns[i] = {std::cos(step * static_cast<float>(i + 1)), std::sin(step * static_cast<float>(i + 1))};
    }
    for (size_t i = 0; i < count; ++i) {
      float sum = 0;
      for (size_t k = 0; k < points.size(); ++k) {
        const auto [x, y] = points[k];
        points[k] = {x * turns[k][0] - y * turns[k][1], x * turns[k][1] + y * turns[k][0]};
        sum += y;
      }
      const float time = static_cast<float>(i) / kRate;
      const float attack = std::min(1.f, time / instrument.attack);
      const float release = std::min(1.f, static_cast<float>(count - i) / (0.25f * kRate));
      samples_[at] += sum * level * attack * release;
      level *= fade;
      if (++at == samples_.size()) at = 0;
    }
  }

  std::vector<float> Finish(float echo_seconds) const {
    const size_t delay = static_cast<size_t>(echo_seconds * kRate), size = samples_.size();
    std::vector<float> result(size);
    float peak = 0;
    for (size_t i = 0; i < size; ++i) {
      result[i] = samples_[i] + 0.28f * samples_[(i + 2 * size - delay % size) % size] +
                  0.12f * samples_[(i + 2 * size - 2 * delay % size) % size];
      peak = std::max(peak, std::abs(result[i]));
    }
    if (peak > 0) std::ranges::for_each(result, [&](float& sample) { sample *= 0.7f / peak; });
    return result;
  }

 private:
  std::vector<float> samples_;
};

constexpr std::array<int, 7> kMajor{0, 2, 4, 5, 7, 9, 11}, kMinor{0, 2, 3, 5, 7, 8, 10};
// The chords' roots as steps of the scale, a bar each.
constexpr std::array<std::array<int, 4>, 4> kMajorChords{{{0, 4, 5, 3}, {0, 5, 3, 4}, {0, 3, 5, 4}, {0, 2, 3, 4}}};
constexpr std::array<std::array<int, 4>, 4> kMinorChords{{{0, 5, 2, 6}, {0, 3, 5, 6}, {0, 6, 5, 6}, {0, 5, 3, 4}}};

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

std::vector<float> Render(const Tune& tune) {
  constexpr int kBars = 8;
  const float beat = 60 / std::clamp(tune.beats_per_minute, 30.f, 300.f);
  Loop loop(beat * 4 * kBars);
  Random random(tune.seed);
  const auto& scale = tune.minor ? kMinor : kMajor;
  const auto& chords = (tune.minor ? kMinorChords : kMajorChords)[random.Range(0, 4)];
  auto note = [&](int step) {
    const int octave = static_cast<int>(std::floor(static_cast<float>(step) / 7));
    return tune.key + octave * 12 + scale[step - octave * 7];
  };

  // The melody's first half comes back in the second with another end.
  struct MelodyNote {
    int eighth, length, step;
  };
  std::vector<MelodyNote> melody;
  int step = 7;
  for (int eighth = 0; eighth < 4 * 8; ++eighth) {
    const bool strong = eighth % 4 == 0;
    if (!strong && random.Range(0.f, 1.f) > (eighth % 2 == 0 ? tune.density : tune.density * 0.45f)) continue;
    step = std::clamp(step + random.Range(-2, 3), 4, 12);
    // On strong beats the melody rests on a note of the chord.
    for (const int root = chords[eighth / 8]; strong && (step - root + 14) % 7 % 2 == 1; --step) {
    }
    if (!melody.empty()) melody.back().length = std::min(eighth - melody.back().eighth, 6);
    melody.push_back({eighth, 4, step});
  }

  for (int bar = 0; bar < kBars; ++bar) {
    const int root = chords[bar % 4];
    const float start = static_cast<float>(bar) * 4 * beat;
    loop.Play(kBass, start, 2 * beat, note(root) - 24, 0.5f);
    loop.Play(kBass, start + 2 * beat, 1.5f * beat, note(root + (bar % 2 ? 4 : 0)) - 24, 0.38f);
    for (const int third : {0, 2, 4}) loop.Play(kPad, start, 4 * beat, note(root + third) - 12, 0.09f);
    constexpr std::array<int, 8> kFigure{0, 2, 4, 7, 4, 2, 4, 2};
    for (int i = 0; i < 8; ++i) {
      loop.Play(kHarp, start + static_cast<float>(i) * beat / 2, beat, note(root + kFigure[i]),
                i % 4 == 0 ? 0.16f : 0.1f);
    }
  }
  for (const int half : {0, 1}) {
    for (const MelodyNote& played : melody) {
      const bool last_bar = half == 1 && played.eighth >= 24;
      loop.Play(kBell, static_cast<float>(half * 32 + played.eighth) * beat / 2,
                static_cast<float>(played.length) * beat / 2, note(last_bar ? 14 - played.step % 7 : played.step) + 12,
                0.3f);
    }
  }
  return loop.Finish(beat * 0.75f);
}

}  // namespace engine::synth
