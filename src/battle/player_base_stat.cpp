#include "battle/player_base_stat.h"

#include "battle/rig.h"
#include "engine/random.h"
#include "engine/world.h"
#include "growth/weapon/weapon.h"
#include "modes/framework/contents_manager.h"
#include "player/calculate_manager.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"

using engine::Chance;
using engine::Vec2;
using engine::World;

void PlayerBaseStat::Created() {
  contentsManager = World::Get().Find<ContentsManager>();
  if (!rig) return;
  const GameManager& game = *GameManager::instance;
  using enum Costume_Parts_Type;
  WhileShown(game.costume->Of(머리).Num, [this](int number) { rig->Put_On_Hair(number); });
  WhileShown(game.costume->Of(얼굴).Num, [this](int number) { rig->Put_On_Eyes(number); });
  WhileShown(game.costume->Of(상의).Num, [this](int number) { rig->Put_On_Top(number); });
  WhileShown(game.costume->Of(하의).Num, [this](int number) { rig->Put_On_Bottom(number); });
  WhileShown(game.costume->Of(무기).Num, [this](int number) { rig->Put_On_Weapon(number); });
  WhileShown(game.weapon->Awakening_weapon.Num, [this](int number) { rig->Set_Effect_Animator(number); });

  constexpr std::array kSouls{engine::Color::Hex(0x9ae4ff), engine::Color::Hex(0xc9a0ff), engine::Color::Hex(0xffd27a)};
  for (size_t i = 0; i < kSouls.size(); ++i) {
    object().NewChild("soul", [&](engine::Object& soul) {
      soul.position = {0.9f * static_cast<float>(i) - 0.9f, 1.2f};
      영혼이펙트[i] = &soul.Add<engine::Effect>(engine::EffectLook{.picture = "effects/glow",
                                                                   .count = 5,
                                                                   .seconds = 1.6f,
                                                                   .life = 1.6f,
                                                                   .speed = 0.9f,
                                                                   .spread = 40,
                                                                   .size = 0.5f,
                                                                   .color = kSouls[i],
                                                                   .end_color = kSouls[i].WithAlpha(0),
                                                                   .area = 0.3f,
                                                                   .loop = true},
                                                false);
    });
  }
  WhileShown(game.weapon->Awakening_soul.Num, [this](int number) { Soul_Effect(number); });
}

void PlayerBaseStat::Soul_Effect(int Select) {
  const size_t souls = Select > 499 ? 3 : Select > 299 ? 2 : Select > 149 ? 1 : 0;
  for (size_t i = 0; i < 영혼이펙트.size(); ++i) {
    if (i >= souls) {
      영혼이펙트[i]->Stop();
    } else if (!영혼이펙트[i]->IsPlaying()) {
      영혼이펙트[i]->Play();
    }
  }
}

void PlayerBaseStat::StoreHealth(BigInteger& value) {
  const bool dies = value < 0;
  if (dies) value = 0;
  if (bar) bar->Set(Publiclibrary::Change_BigIntegerToFloat(value, MaxHealth));
  if (dies && contentsManager) contentsManager->Player_Stage_ = Player_Stage::Death;
}

Vec2 PlayerBaseStat::slider_Canvas() const {
  return object().WorldMatrix() * (bar ? bar->object().position : Vec2{0, 3.4f});
}

void PlayerBaseStat::SumDamage_Add(Hits& SumDamage, const BigInteger& Percent) {
  SumDamage.push_back(Attack_Damage(Percent, false));
  SumDamage.push_back(Attack_Damage(Percent, true));
}

Dmage_info PlayerBaseStat::Attack_Damage(const BigInteger& Percent, bool IsBonusAttack) {
  using enum Dmage_Type;
  const CalculateManager& stats = *GameManager::instance->calculateManager;
  const auto below = [](int percent) { return Chance().Range(0, 100) < percent; };
  // The bonus attack is rolled first, so that its damage is worked out only where it happens.
  if (IsBonusAttack && !Chance().Chance(stats.bonusAttack_Percent + stats.relics_3_bonusAttack_Percent)) return {};

  Dmage_info hit{Base_Damage(Percent), 기본데미지};
  const auto raise = [&](const BigInteger& percent, Dmage_Type type) {
    hit.Damage = hit.Damage * percent / 100;
    hit.dmage_Type = type;
  };
  if (Chance().Range(0.f, 100.f) <= stats.Get_Critical_Rate()) {
    raise(stats.Get_Critical_Damage_Cal(), 치명타데미지);
    if (!IsBonusAttack && below(stats.jobSKill_Physical_1_3_Skilled_Critical_Rate)) {
      raise(stats.Get_Skilled_Physical_Critical_Damage_Cal(true), 숙련된치명타데미지);
      if (below(stats.jobSKill_Physical_Awakened_Critical_Rate)) {
        raise(stats.Get_Awaked_Physical_Critical_Damage_Cal(), 각성된치명타데미지);
      }
    }
  }
  if (IsBonusAttack) {
    hit.Damage = PercentOf(hit.Damage, stats.Get_BonusAttack_Damage());
    hit.dmage_Type = 보너스데미지;
    if (Chance().Chance(stats.jobSKill_Physical_2_1_Skilled_BonusAttack_Critical_Rate)) {
      raise(stats.Get_Skilled_Physical_Bonus_Damage_Cal(true), 숙련된보너스데미지);
    }
  }
  return hit;
}
