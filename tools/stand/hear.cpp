#include "stand/hear.h"

#include "engine/sound/orchestra.h"

using namespace engine;

std::vector<float> Hear(const Audio::Sound& sound) {
  const Score score = sound.Once();
  Recording recording(score);
  recording.Render({});
  std::vector<float> heard(static_cast<size_t>(score.beats * Recording::kRate) * 2);
  Playing(recording).Mix(heard, 1, 1);
  return heard;
}
