#include "battle/hero/special_sword_skills.h"

#include "battle/effects.h"
#include "battle/run/hero_rules.h"
#include "player/elements.h"
#include "player/player_info.h"
#include "shell/game_manager.h"
#include "shell/sound_manager.h"

using namespace engine;

namespace {

// Places before a hero, who may look to the left.
constexpr Vec2 kBody{0.9f, 1.3f}, kReach{3.7f, 1.2f};
Vec2 At(const Component& hero, Vec2 place) { return hero.object().WorldMatrix() * place; }

}  // namespace

void Strong_SwordmanShip::Start_Ready_Effect() const {
  SoundManager::Effect_Play(Sword_Sound::격준비);
  if (HeroRules::Here().gathers) PlayEffect(BattleEffect::격_Ready, At(*this, kBody));
}

void Strong_SwordmanShip::Start_Attack_Effect(int Step, int Index, float particle_Speed, const Monster* enemy) const {
  if (Step < 0) return;
  if (enemy) PlayEffect(BattleEffect::Strong_hit_Effect, enemy->CenterPositon(), Step);
  PlayEffect(BattleEffect::격_Effect, At(*this, kReach + Vec2{0.4f, 0.3f} * static_cast<float>(Index)), Step,
             particle_Speed);
  SoundManager::Effect_Play(Sword_Sound::격);
}

void Strong_SwordmanShip::Reinforcement_Attack_Effect() const {
  PlayEffect(BattleEffect::Reinforcement_Effect, At(*this, kReach));
  SoundManager::Effect_Play(Sword_Sound::강화격);
}

void Fast_SwordmanShip::Start_Ready_Effect() const { PlayEffect(BattleEffect::쾌_Ready, At(*this, kBody)); }

void Fast_SwordmanShip::Start_Attack_Effect(int swordsmanship, bool illusion) const {
  PlayerInfo& player = Game().Of<PlayerInfo>();
  const Property_Type element = PlayerTechniques::Get_Property(swordsmanship);
  if (illusion) {
    PlayEffect(BattleEffect::강화_Effect, At(*this, kReach));
  } else {
    const Color color = ElementColor(element == Property_Type::모두 ? Property_Type::불 : element);
    PlayEffect(BattleEffect::쾌_Effect, At(*this, kReach), color);
    if (player.Property_Step(element) > 0) PlayEffect(BattleEffect::쾌_Grown, At(*this, kReach), color);
  }
  SoundManager::Effect_Play(Sword_Sound::쾌);
}

void Defence_SwordmanShip::Start_Defence_Effect() const {
  PlayEffect(BattleEffect::Defence_Effect, At(*this, kBody));
  SoundManager::Effect_Play(Sword_Sound::벽);
}
