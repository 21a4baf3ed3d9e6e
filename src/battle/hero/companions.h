#pragma once
#include "engine/motion/animator.h"
#include "engine/widgets/widgets.h"
#include "shell/hooks.h"

// A mercenary who fights beside the hero. His hits go to Monster::Solider_GetDamage.
class PlayerSoldier_Abstract : public engine::Component {
 public:
  engine::Part<engine::Animator> animator;
  void Set_Idle() { animator->SetTrigger("Idle"); }
};

// A hero is being made: who goes beside him in every fight is added to his object.
using WithHero = Hook<struct HeroMoment, engine::Object&>;

// Pets strike along with the hero: they follow this, which he raises at the start of each attack.
struct Player_Pet {
  static inline engine::Signal<> 펫공격이벤트;
};
