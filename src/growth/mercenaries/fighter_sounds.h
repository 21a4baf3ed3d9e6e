#pragma once
#include "growth/mercenaries/soldier_type.h"
#include "shell/sounds.h"

// What a mercenary sounds like.
struct SoldierSounds {
  SoldierSounds(const std::string& name, const std::vector<SoundLine>& first, const std::vector<SoundLine>& second,
                const std::vector<SoundLine>& skill);
  static const SoldierSounds& Of(SoldierType soldier);

  BlowSound first, second;  // his swings, by turns
  BlowSound skill;
};
