#pragma once
#include "engine/base/random.h"
#include "engine/motion/effect.h"
#include "growth/armour/worn_armour.h"
#include "player/costume/costume.h"
#include "player/job.h"

// The light of an awakened blade, and what it sheds. Every 50 levels have their own.
struct BladeGlow {
  static constexpr int kLevels = 50;
  engine::Color light;
  engine::EffectLook things;
};

// How a player looks: what he has put on, and what he has awakened. Every number is one that can be drawn.
struct PlayerLook {
  Current_Costume costume;
  int awakening = 0, soul_awakening = 0;  // of his weapon
  WornArmour armour;
  ChangeJob job{};  // whose cape he wears

  const BladeGlow* Glow() const;  // none below the first step
  engine::Picture Cape() const;   // none for a wanderer
};

PlayerLook OwnLook();

// Hands over the player's own look, now and after each change, whenever `who` is shown.
void FollowOwnLook(engine::Component& who, const std::function<void(const PlayerLook&)>& show);

// A costume with each number brought into its list.
Current_Costume Wearable(Current_Costume costume);
// A costume of chance, alone and on somebody who is about as far as the player.
Current_Costume RandomCostume(engine::Random& chance = engine::Chance("looks"));
PlayerLook RandomLook(engine::Random& chance = engine::Chance("looks"));
