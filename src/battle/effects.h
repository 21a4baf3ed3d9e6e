#pragma once
#include "engine/geometry.h"

// The bursts and sparks of fights, by name, each in a ring of its own. An unknown name, or number of one, plays the
// basic one of its kind.
enum class BattleEffect {
  기본공격_Hit_Effect,
  Fast_hit_Effect,
  Strong_hit_Effect,
  Reinforce_Strong_hit_Effect,
  Solider_Particle,
  Tom_StrongParticle,
  Magic_BonusAttack,
  Magic_BonusAttack_2,
  Monster_Destroy_effect,
  Execution_effect,
  피버타임처치_effect,
  CD_Monster_Hit,
  Monster_Magic_Attack,
};

// In the world. `kind` colours it where swords or mercenaries differ.
void PlayEffect(BattleEffect effect, engine::Vec2 place, int kind = 0);
