#include "battle/monsters/monster.h"
#include "growth/jobs/job_skill_state.h"
#include "shell/game_manager.h"

// The hits of the arcana cards: shares of what was dealt while a window was open, or of the monster's health.

using namespace engine;
using enum Dmage_Type;

void Monster::데미지축적계산(float Second) {
  Start([this, Second]() -> Routine {
    모험가_데미지축적변수 = 용병_데미지축적변수 = 0;
    데미지축적중 = true;
    co_await Seconds(Second);
    데미지축적중 = false;
  });
}

void Monster::아르카나_축적데미지피해(int Percent, 축적데미지타입 타입, int Count) {
  using enum 축적데미지타입;
  if (!rules_.by_cards) return;
  BigInteger base;
  if (타입 != 용병) base += 모험가_데미지축적변수;
  if (타입 != 모험가) base += 용병_데미지축적변수;
  const BigInteger hit = base * Percent / 100;
  const Dmage_Type type = Game().Of<JobSkillState>().Job_Type_Check() ? 강력한물리데미지 : 강력한마법데미지;
  BigInteger together;
  for (int i = 1; i <= Count; ++i) {
    together += hit;
    GameManager::CreateDmgText(together, DamageSpawnPoint() + Vec2{0, 0.8f * static_cast<float>(i)}, type);
  }
  Suffer(together);
}

void Monster::아르카나_현재최대HP데미지(float Percent, 퍼센트데미지타입 타입) {
  if (!rules_.by_cards) return;
  const bool current = 타입 == 퍼센트데미지타입::현재;
  const BigInteger damage = PercentOf(current ? *Health : MaxHealth, Percent);
  GameManager::CreateDmgText(damage, DamageSpawnPoint() + Vec2{0, 1.2f}, current ? 현재HP데미지 : 최대HP데미지);
  Suffer(damage);
}
