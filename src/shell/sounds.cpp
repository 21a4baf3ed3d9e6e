#include "shell/sounds.h"

using namespace engine;

Audio::Sound MakeSound(std::string name, const std::vector<SoundLine>& lines, float loudness) {
  Audio::Sound sound{std::move(name), {}, loudness};
  for (const auto& [instrument, keys, volume, length, pace, from, slide] : lines) {
    float at = from;
    for (const int key : keys) {
      sound.notes.push_back({instrument, at, length, key, volume, 0, slide});
      at += pace;
    }
  }
  return sound;
}

BlowSound::BlowSound(std::string name, const std::vector<SoundLine>& lines, float loudness)
    : Sound(MakeSound(std::move(name), lines, 0.008f * loudness)) {
  All().push_back(this);
}

std::vector<const BlowSound*>& BlowSound::All() {
  static std::vector<const BlowSound*> all;
  return all;
}
