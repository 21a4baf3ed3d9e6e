#include "battle/effects.h"

#include "engine/base/enum_name.h"
#include "engine/objects/world.h"
#include "shell/object_pooler.h"

using namespace engine;

namespace {

constexpr int kAtOnce = 6;
constexpr Color kGold = Color::Hex(0xffd75a), kOrange = Color::Hex(0xff8a3c), kSky = Color::Hex(0x8fd8ff),
                kViolet = Color::Hex(0xc79bff), kPink = Color::Hex(0xff7ab8), kGreen = Color::Hex(0x8effa0),
                kGrey = Color::Hex(0xe8e4f0), kBlood = Color::Hex(0xff3040);

EffectLook Turning(EffectLook look) {
  look.spin = 60;
  return look;
}

EffectLook Falling(EffectLook look) {
  look.gravity = 9;
  return look;
}

std::vector<EffectLook> LooksOf(BattleEffect effect) {
  using enum BattleEffect;
  switch (effect) {
    case 기본공격_Hit_Effect:
      return {Turning(Bloom("effects/slash", {}, 2.4f, 3, 0.2f)), Bloom("effects/burst", {}, 0.9f, 1.7f, 0.18f),
              Sparks(kGold)};
    case Fast_hit_Effect:
      return {Turning(Bloom("effects/slash_round", {}, 2.2f, 3.2f, 0.22f)), Sparks({}, 9, 8)};
    case Strong_hit_Effect:
      return {Bloom("effects/burst", {}, 1.6f, 3.2f, 0.3f), Bloom("effects/ring", {}, 0.8f, 4, 0.35f),
              Sparks({}, 12, 9)};
    case Reinforce_Strong_hit_Effect:
      return {Bloom("effects/burst", kOrange, 2, 4.4f, 0.35f), Bloom("effects/ring", kGold, 1, 6, 0.45f),
              Sparks(kOrange, 18, 11)};
    case Solider_Particle:
      return {Bloom("effects/slash", {}, 1.6f, 2.2f, 0.2f), Sparks({}, 5)};
    case Tom_StrongParticle:
      return {Bloom("effects/burst", kGold, 1.2f, 2.6f, 0.25f), Sparks(kGold, 10, 8)};
    case Magic_BonusAttack:
      return {Bloom("effects/ring", kSky, 0.6f, 3, 0.35f), Bloom("effects/glow", kSky, 2.6f, 1, 0.35f),
              Sparks(kSky, 8)};
    case Magic_BonusAttack_2:
      return {Bloom("effects/ring", kViolet, 0.8f, 4, 0.4f), Bloom("effects/glow", kViolet, 3.4f, 1, 0.4f),
              Sparks(kViolet, 12, 8)};
    case Monster_Destroy_effect:
      return {Fading(kGrey, {.picture = "effects/smoke?FFFFFF",
                             .count = 9,
                             .life = 0.55f,
                             .speed = 3.2f,
                             .gravity = -1.5f,
                             .size = 1.1f,
                             .end_size = 0.3f,
                             .spin = 90,
                             .area = 0.35f}),
              Bloom("effects/ring", {}, 0.6f, 3.4f, 0.3f), Falling(GoldenStars(6, 6))};
    case Execution_effect:
      return {Turning(Bloom("effects/slash", Color::Hex(0xff4a5a), 4.2f, 5, 0.25f)),
              Bloom("effects/crack?FFFFFF", Color::Hex(0xff4a5a), 1.6f, 2.4f, 0.4f),
              Sparks(Color::Hex(0xff6a5a), 12, 9)};
    case 피버타임처치_effect:
      return {Bloom("effects/burst", kPink, 1.6f, 4, 0.3f), Sparks(kGold, 16, 10)};
    case CD_Monster_Hit:
      return {Bloom("effects/burst", Color::Hex(0xff8a7a), 1, 2, 0.22f), Sparks(Color::Hex(0xff8a7a))};
    case Monster_Magic_Attack:
      return {Bloom("effects/beam", kViolet, 3, 4, 0.4f), Bloom("effects/ring", kViolet, 1, 4, 0.45f),
              Sparks(kViolet, 14, 8)};
    case 격_Ready:
      return {Bloom("effects/aura", kOrange, 3, 3.6f, 0.6f), Bloom("effects/ring", kGold, 4.5f, 0.6f, 0.4f),
              Sparks(kOrange, 10, 4)};
    case 격_Effect:
      return {Bloom("effects/slash", {}, 3.4f, 5, 0.28f), Bloom("effects/crack?FFFFFF", {}, 2, 3.2f, 0.5f),
              Sparks({}, 16, 11)};
    case Reinforcement_Effect:
      return {Bloom("effects/slash", kOrange, 4.6f, 7, 0.34f), Bloom("effects/burst", kGold, 2.4f, 5, 0.3f),
              Bloom("effects/crack?FFFFFF", kOrange, 3, 4.4f, 0.6f), Sparks(kGold, 22, 13)};
    case 쾌_Ready:
      return {Bloom("effects/beam", {}, 2.4f, 4.6f, 0.2f), Sparks({}, 6, 5)};
    case 쾌_Effect:
      return {Turning(Bloom("effects/slash_round", {}, 2.6f, 3.8f, 0.24f)), Bloom("effects/beam", {}, 4.6f, 5.4f, 0.2f),
              Sparks({}, 9, 9)};
    case 쾌_Grown:
      return {Bloom("effects/ring", {}, 1, 4.6f, 0.3f), Bloom("effects/glow", {}, 4, 2, 0.3f), Sparks({}, 12, 10)};
    case 강화_Effect:
      return {Turning(Bloom("effects/slash_round", kViolet, 3, 5, 0.3f)),
              Turning(Bloom("effects/slash", kPink, 3, 4.4f, 0.3f)), Sparks(kViolet, 16, 11)};
    case 섬격_Effect:
      return {Bloom("effects/beam", kSky, 5.4f, 6.4f, 0.26f), Sparks(kSky, 12, 10)};
    case 일섬_Effect:
      return {Bloom("effects/beam", {}, 7.4f, 8.6f, 0.4f), Bloom("effects/ring", kSky, 1, 5, 0.4f), Sparks({}, 18, 12)};
    case Defence_Effect:
      return {Bloom("effects/ring", kSky, 3.4f, 2.6f, 0.35f), Bloom("effects/glow", kSky, 3.6f, 3, 0.35f),
              Sparks(kSky, 10)};
    case 광기_Effect:
      return {Bloom("effects/aura", kBlood, 3.4f, 4.8f, 0.9f), Bloom("👹", {}, 1.2f, 3, 0.8f), Sparks(kBlood, 18, 8)};
    case 심검_Effect:
      return {Bloom("effects/glow", kViolet, 5, 2, 0.9f), Bloom("effects/ring", kViolet, 0.6f, 7, 0.7f),
              Bloom("🧘", {}, 1.4f, 2.6f, 0.9f)};
    case 견고_Effect:
      return {Bloom("🛡️", {}, 1.2f, 2.2f, 0.5f), Bloom("effects/ring", kGold, 3.6f, 2.4f, 0.4f)};
    case 유성이펙트:
      return {Bloom("effects/meteor?FF8A3C", {}, 9, 4, 0.45f), Bloom("effects/burst", kOrange, 1, 4.4f, 0.5f),
              Sparks(kOrange, 18, 10)};
    case 유성강화이펙트:
      return {Bloom("effects/glow", kViolet, 8, 4, 0.7f), Bloom("effects/meteor?B070F0", {}, 13, 6, 0.55f),
              Bloom("effects/crack?FFFFFF", kOrange, 2, 5, 0.7f), Bloom("effects/ring", kGold, 1, 8, 0.6f),
              Sparks(kViolet, 26, 13)};
    case 견갑파괴파티클:
      return {Bloom("🛡️", {}, 1.4f, 1.9f, 0.4f),
              Bloom("effects/crack?FFFFFF", {}, 1.2f, 2.4f, 0.5f),
              {.picture = "goods/stone?A8B0C8,FFFFFF", .count = 8, .speed = 6, .gravity = 14, .spin = 300}};
    case Dust:
      return {Fading(kGrey.WithAlpha(0.6f), {.picture = "effects/smoke?FFFFFF",
                                             .count = 4,
                                             .life = 0.4f,
                                             .speed = 3,
                                             .angle = 165,
                                             .spread = 50,
                                             .gravity = -0.6f,
                                             .size = 0.25f,
                                             .end_size = 0.6f,
                                             .spin = 60,
                                             .area = 0.1f})};
  }
  throw std::out_of_range("no such effect");
}

// The colours of swords and mercenaries by their number.
constexpr std::array kColors{Color{}, kSky, kGreen, kGold, kOrange, kPink, kViolet};

// Only what is small lies before whom it hits, and nothing before a hero: else they couldn't be recognised.
constexpr int kBefore = 4;
bool LiesBehind(const EffectLook& look) {
  constexpr float kSmall = 0.5f;
  return std::max(look.size, look.end_size) > kSmall;
}
std::string BehindOf(BattleEffect effect) { return EnumName(effect) + " behind"; }

std::deque<Pool> MakePools() {
  std::deque<Pool> pools;
  const auto add = [&pools](std::string tag, int order, const std::vector<EffectLook>& looks) {
    pools.emplace_back(std::move(tag), kAtOnce, [=](Object& object) {
      object.SetOrder(Layer::Unit, order);
      object.Add<Effect>(looks);
    });
  };
  for (size_t i = 0; i < EnumNames<BattleEffect>().size(); ++i) {
    const auto effect = static_cast<BattleEffect>(i);
    std::vector<EffectLook> looks = LooksOf(effect);
    const auto before = std::ranges::stable_partition(looks, LiesBehind);
    add(BehindOf(effect), kBehindAll, {looks.begin(), before.begin()});
    add(EnumName(effect), kBefore, {before.begin(), before.end()});
  }
  return pools;
}
const std::deque<Pool> kPools = MakePools();

}  // namespace

EffectLook Sparks(Color color, int count, float speed) {
  return Fading(color, {.picture = "effects/spark",
                        .count = count,
                        .life = 0.35f,
                        .speed = speed,
                        .gravity = 6,
                        .size = 0.45f,
                        .spin = 180});
}

EffectLook Wisps(const char* picture, float size, float speed, Color color) {
  return Fading(color, {.picture = picture,
                        .count = 4,
                        .seconds = 1.2f,
                        .life = 0.9f,
                        .speed = speed,
                        .spread = 70,
                        .size = size,
                        .end_size = size * 0.6f,
                        .area = 0.45f,
                        .loop = true});
}

EffectLook GoldenStars(int count, float speed) {
  return Fading(kGold, {.picture = "effects/star?FFFFFF", .count = count, .life = 0.65f, .speed = speed, .spin = 200});
}

void PlayOnce(std::vector<EffectLook> looks, Vec2 place) {
  const auto play = [place](int order, std::vector<EffectLook> part) {
    World::Get().Scene().NewChild("effect", [&](Object& object) {
      object.position = place;
      object.SetOrder(Layer::Unit, order);
      object.DestroyAfter(object.Add<Effect>(std::move(part)).Length());
    });
  };
  const auto before = std::ranges::stable_partition(looks, LiesBehind);
  play(kBehindAll, {looks.begin(), before.begin()});
  play(kBefore, {before.begin(), before.end()});
}

void PlayEffect(BattleEffect effect, Vec2 place, int kind, float speed) {
  for (const std::string& part : {BehindOf(effect), EnumName(effect)}) {
    Effect& shown = *ObjectPooler::SpawnFromPool(part, place).Get<Effect>();
    shown.color = kColors[static_cast<size_t>(std::max(kind, 0)) % kColors.size()];
    shown.speed = speed;
  }
}
