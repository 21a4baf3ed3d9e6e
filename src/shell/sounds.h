#pragma once
#include "engine/sound/audio.h"

// As they are numbered in General MIDI, from 0.
constexpr int kGlockenspiel = 9, kBells = 14, kPizzicato = 45, kHarp = 46, kTimpani = 47, kStrings = 48, kTrumpet = 56,
              kHorn = 60, kBassoon = 70, kKalimba = 108, kTinkle = 112, kAgogo = 113, kWood = 115, kTaiko = 116,
              kTom = 117, kSynthDrum = 118, kCymbalBackwards = 119, kSwish = 120, kBreath = 121, kSurf = 122,
              kBlast = 127, kDrums = engine::Note::kDrums, kBrushes = kDrums + 40;

// What one instrument plays of a sound, note by note.
struct SoundLine {
  int instrument = 0;
  std::vector<int> keys;  // 60 is a C, or the drum
  float volume = 0.5f;
  float length = 0.1f, pace = 0.1f, from = 0;  // seconds: of a note, from one to the next, and before the first
  float slide = 0;                             // half steps by which each is higher at its end
};
engine::Audio::Sound MakeSound(std::string name, const std::vector<SoundLine>& lines, float loudness = 0);

// The sound of a blow, which is heard for hours: a constant in the file of whoever strikes, often in a table. All are
// equally loud, whatever plays them, so the volumes only weigh a sound's lines against each other; and many together
// are hardly louder than one.
//
//   const BlowSound kPick("pick", {{kTaiko, {50}}, {kWood, {40, 38}, 0.3f}});
//   SoundManager::Effect_Play(kPick);
struct BlowSound : engine::Audio::Sound {
  BlowSound(std::string name, const std::vector<SoundLine>& lines, float loudness = 1);  // of the hero's strokes'
  BlowSound(const BlowSound&) = delete;
  static std::vector<const BlowSound*>& All();
};
