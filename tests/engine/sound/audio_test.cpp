#include "engine/sound/audio.h"

#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "engine/sound/synth.h"

namespace {

using namespace engine;

float Loudest(std::span<const float> samples) {
  float loudest = 0;
  for (const float sample : samples) loudest = std::max(loudest, std::abs(sample));
  return loudest;
}

TEST(Synth, TonesBeginAfterTheirDelayAndFade) {
  const Tone tone{.frequency = 441, .seconds = 0.2f, .volume = 0.5f, .delay = 0.1f};
  const std::vector<float> samples = synth::Render({&tone, 1});
  ASSERT_NEAR(samples.size(), 0.3 * synth::kRate, 2);
  const auto part = [&](double from, double to) {
    return std::span(samples).subspan(static_cast<size_t>(from * synth::kRate),
                                      static_cast<size_t>((to - from) * synth::kRate));
  };
  EXPECT_EQ(Loudest(part(0, 0.1)), 0);
  EXPECT_NEAR(Loudest(part(0.1, 0.13)), 0.46, 0.04);
  EXPECT_LT(Loudest(part(0.28, 0.3)), 0.01);
  int rises = 0;  // through 0: the frequency
  for (size_t i = 4411; i < samples.size(); ++i) rises += samples[i - 1] < 0 && samples[i] >= 0;
  EXPECT_NEAR(rises, 441 * 0.2, 1);
}

TEST(Synth, TunesLoopWithoutASeam) {
  for (const uint32_t seed : {1, 2, 3, 4}) {
    const std::vector<float> samples = synth::Render({.beats_per_minute = 240, .minor = seed % 2 == 0, .seed = seed});
    EXPECT_EQ(samples.size(), 8 * synth::kRate);
    EXPECT_NEAR(Loudest(samples), 0.7, 0.001);
    EXPECT_LT(std::abs(samples.back() - samples.front()), 0.1);
    EXPECT_GT(Loudest(std::span(samples).last(4410)), 0.02);  // it doesn't die away at its end
  }
}

TEST(Audio, KnowsItsMusicWithoutADevice) {
  Audio& audio = Audio::Get();
  audio.DefineMusic("hills", {});
  audio.PlayMusic("hills");
  EXPECT_EQ(audio.CurrentMusic(), "hills");
  ExpectErrors expected;
  audio.PlayMusic("nowhere");
  EXPECT_EQ(expected.errors.size(), 1);
  EXPECT_EQ(audio.CurrentMusic(), "hills");
  audio.StopMusic();
  EXPECT_EQ(audio.CurrentMusic(), "");
}

}  // namespace
