#include "battle/player_base_stat.h"

#include "engine/random.h"
#include "engine/world.h"
#include "modes/framework/contents_manager.h"
#include "player/calculate_manager.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"

using engine::Chance;
using engine::Vec2;

void PlayerBaseStat::Created() { contentsManager = engine::World::Get().Find<ContentsManager>(); }

void PlayerBaseStat::StoreHealth(BigInteger& value) {
  const bool dies = value < 0;
  if (dies) value = 0;
  if (bar) bar->Set(Publiclibrary::Change_BigIntegerToFloat(value, MaxHealth));
  if (dies && contentsManager) contentsManager->Player_Stage_ = Player_Stage::Death;
}

Vec2 PlayerBaseStat::slider_Canvas() const {
  return bar ? bar->object().WorldPosition() : object().WorldPosition() + Vec2{0, 3.4f};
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
