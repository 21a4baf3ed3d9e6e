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

void Strong_SwordmanShip::Start_Attack_Effect(int Step, int Index, float particle_Speed) const {
  if (Step < 0) return;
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
    constexpr int kColors[]{4, 4, 1, 3, 2};  // fire's, too, without an element
    const int color = kColors[std::to_underlying(element)];
    PlayEffect(BattleEffect::쾌_Effect, At(*this, kReach), color);
    if (player.Property_Step(element) > 0) PlayEffect(BattleEffect::쾌_Grown, At(*this, kReach), color);
  }
  SoundManager::Effect_Play(Sword_Sound::쾌);
}

void Defence_SwordmanShip::Start_Defence_Effect() const {
  PlayEffect(BattleEffect::Defence_Effect, At(*this, kBody));
  SoundManager::Effect_Play(Sword_Sound::벽);
}

void SwordSKillEffect::Create_SkillParticle(int Count) {
  for (Parts& parts : particle_Sets) {
    if (parts.behind) parts.behind->object().Destroy();
    if (parts.before) parts.before->object().Destroy();
    parts = {};
  }
  if (Count < 1) return;
  constexpr int kTechniques = 35;
  constexpr const char* kShapes[]{"effects/slash", "effects/slash_round", "effects/beam", "effects/burst",
                                  "effects/ring"};
  const int technique = (Count - 1) % kTechniques + 1, tier = (Count - 1) / kTechniques;
  const Color color = ElementColor(PlayerTechniques::Get_Property(technique));
  for (int step = 1; step < kSteps; ++step) {
    const float size = 1.8f + 0.3f * static_cast<float>(step) + 0.5f * static_cast<float>(tier);
    EffectLook shape = Bloom(kShapes[technique % std::size(kShapes)], color, size, size * 1.6f, 0.26f);
    shape.count = 1 + (step + tier) / 2;
    shape.seconds = 0.1f;
    shape.spin = technique % 2 == 0 ? 140.f : 0.f;
    shape.area = 0.25f * static_cast<float>(step);
    const EffectLook sparks{.picture = technique % 3 == 0 ? "effects/star?FFFFFF" : "effects/spark",
                            .count = 3 + 2 * step,
                            .life = 0.4f,
                            .speed = 6,
                            .gravity = 5,
                            .size = 0.45f,
                            .color = color,
                            .end_color = color.WithAlpha(0)};
    const auto add = [](Object& parent, int order, const EffectLook& look) {
      Object& skill = parent.NewChild("skill");
      skill.SetOrder(Layer::Unit, order);
      return &skill.Add<Effect>(look, false);
    };
    particle_Sets[static_cast<size_t>(step)] = {add(*object().Parent(), kBehindAll, shape), add(object(), 790, sparks)};
  }
}

void SwordSKillEffect::Play_Particle(int Index, Vec2 place) const {
  const Parts* parts = Index > 0 && Index < kSteps ? &particle_Sets[static_cast<size_t>(Index)] : nullptr;
  if (!parts || !parts->before) return PlayEffect(BattleEffect::기본공격_Hit_Effect, place);
  if (parts->behind) parts->behind->PlayAt(place);
  parts->before->PlayAt(place);
}
