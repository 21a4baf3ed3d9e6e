#include "shell/sounds.h"

#include <gtest/gtest.h>

#include "engine/sound/orchestra.h"
#include "stand/hear.h"

namespace {

using namespace engine;

// How loud each octave is to an ear, every 20 ms of half a second, above what the loudest hides.
std::vector<float> Picture(const Audio::Sound& sound) {
  constexpr size_t kTimes = 25, kStep = Recording::kRate / 50;
  constexpr std::array kOctaves{0.02f, 0.04f, 0.08f, 0.16f, 0.3f, 0.6f};  // the shares that smoothed values take on
  std::vector<float> heard = Hear(sound), picture;
  heard.resize(kTimes * kStep * 2);
  std::array<std::array<float, 3>, kOctaves.size()> smooth{};
  std::array<float, kOctaves.size()> power{};
  for (size_t i = 0; i < kTimes * kStep; ++i) {
    for (size_t octave = 0; octave < smooth.size(); ++octave) {
      float value = heard[2 * i];
      for (float& stage : smooth[octave]) value = stage += (value - stage) * kOctaves[octave];
      const float within = value - (octave ? smooth[octave - 1].back() : 0);
      power[octave] += within * within;
    }
    if (i % kStep != kStep - 1) continue;
    for (float& one : power) picture.push_back(std::pow(std::exchange(one, 0.f), 0.25f));
  }
  const float hidden = std::ranges::max(picture) * 0.2f;
  for (float& loudness : picture) loudness = std::max(loudness - hidden, 0.f);
  return picture;
}

float Unlike(const std::vector<float>& one, const std::vector<float>& other) {
  float apart = 0, whole = 0;
  for (size_t i = 0; i < one.size(); ++i) {
    apart += (one[i] - other[i]) * (one[i] - other[i]);
    whole += one[i] * one[i] + other[i] * other[i];
  }
  return std::sqrt(apart / whole);
}

TEST(BlowSounds, NoneIsTakenForAnother) {
  constexpr float kAlike = 0.1f;  // a half step higher, as chance plays it, one is less like itself
  const std::vector<const BlowSound*>& all = BlowSound::All();
  std::vector<std::vector<float>> pictures;
  for (const BlowSound* sound : all) pictures.push_back(Picture(*sound));
  ASSERT_FALSE(all.empty());
  for (size_t i = 0; i < all.size(); ++i) {
    for (size_t j = 0; j < i; ++j) {
      EXPECT_GT(Unlike(pictures[i], pictures[j]), kAlike) << all[j]->name << " and " << all[i]->name;
    }
  }
}

}  // namespace
