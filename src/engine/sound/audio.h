#pragma once
#include "prelude.h"

namespace engine {

// Sounds and music, synthesised from a few numbers each. Without a sound device everything is silent and goes on.
struct Tone {
  float frequency = 440;  // Hz at the start
  float slide = 1;        // frequency at the end to that at the start
  float seconds = 0.2f;
  float volume = 0.5f;
  float attack = 0.005f;  // seconds until full volume; the rest fades
  float noise = 0;        // 0 a pure tone, 1 only noise
  float delay = 0;        // seconds before it begins
  enum class Wave { Sine, Square, Triangle, Saw } wave = Wave::Sine;
};

// A piece of music: chords and a melody over a bass, drawn from a seed, that loop without a seam.
struct Tune {
  float beats_per_minute = 96;
  int key = 60;  // MIDI note
  bool minor = false;
  uint32_t seed = 1;
  float density = 0.6f;  // how many beats carry a melody note
};

class Audio {
 public:
  static Audio& Get();

  void DefineSound(const std::string& name, std::vector<Tone> tones);
  void DefineMusic(const std::string& name, Tune tune);
  bool HasMusic(const std::string& name) const;

  void Play(const std::string& sound);      // sounds overlap
  void PlayLoop(const std::string& sound);  // one at a time; a new one takes its place
  void StopLoop();
  void PlayMusic(const std::string& name);  // goes on where it already plays
  void StopMusic();
  void SetMusicVolume(float volume);  // 0 to 1
  void MuteMusic(bool mute);
  void MuteEffects(bool mute);

  const std::string& CurrentMusic() const;

 private:
  Audio();
  ~Audio();
  struct Impl;
  std::unique_ptr<Impl> impl_;
};

}  // namespace engine
