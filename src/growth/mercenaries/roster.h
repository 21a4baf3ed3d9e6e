#pragma once
#include "engine/base/geometry.h"
#include "growth/mercenaries/soldier_type.h"

// Who the sixteen mercenaries are, and the formulas of their growth.

constexpr int kSoldiersFromLevel = 1'500;  // of the hero
constexpr int kSoldierCount = 16;
constexpr int kTopSoldierLevel = 50;
constexpr int kTopTranscendence = 30;
constexpr int kTopTraitLevel = 5;
constexpr int kEnhancementBonus = 2, kTranscendenceBonus = 3;  // percent that each failure in a row adds to the chance
constexpr std::array kTraitSteps{5, 10, 20};                   // the steps of transcendence that open the three traits

constexpr std::array<SoldierType, kSoldierCount> kAllSoldiers = [] {
  std::array<SoldierType, kSoldierCount> all{};
  for (int number = 0; SoldierType & soldier : all) soldier = SoldierType(++number);
  return all;
}();
constexpr size_t IndexOf(SoldierType soldier) { return static_cast<size_t>(soldier) - 1; }
constexpr bool CanTranscend(SoldierType soldier) { return IndexOf(soldier) <= IndexOf(SoldierType::세라); }

enum class 용병속성 { 물리, 마법, 중립 };  // the neutral ones follow the hero's job

// All in which one mercenary differs from the others, but for what his skill does.
struct SoldierRow {
  struct Line {
    int64_t base = 0, step = 0;
  };
  struct Unlock {
    std::array<SoldierType, 2> after{};  // who must be at the top level
    int steps = 0;                       // of everybody's transcendence together
  };
  struct Transcendence {
    std::array<int, 4> damage{};    // percent that each of the steps 1-5, 6-10, 11-20 and 21-30 adds
    std::array<float, 3> traits{};  // what each level of a trait adds
    int holding = 0;                // what each invested point gives, whoever comes along
  };
  struct Look {
    int hair, eyes, top, bottom, sword;  // as the costumes number them
    const char* emblem;                  // of his skill
    uint32_t color;
    const char* weapon = "";  // in place of the sword
    const char* drawn = "";   // a bow when he draws it
  };

  용병속성 속성;
  std::array<용병의뢰::능력치, 3> attributes;
  Line skill, magic_skill;   // by level; only the neutral ones have the second
  std::array<int, 5> costs;  // marks an attempt, at the levels up to 10, 20, 30, 40 and above
  Unlock unlock;
  Transcendence transcendence;
  std::array<double, 3> promotion;  // 용병별_데미지증가율, by step
  Look look;

  engine::Color Color() const { return engine::Color::Hex(look.color); }
};
const SoldierRow& RowOf(SoldierType soldier);  // throws for nobody

// --- Enhancement ---

int Get_용병강화레벨(SoldierType soldier);  // 0 for nobody
inline bool IsAtTop(SoldierType soldier) { return Get_용병강화레벨(soldier) >= kTopSoldierLevel; }
int SumOfSoldierLevels();
double MercenaryFinalAttack();    // percent that all levels, stars and lasting bonuses add to each mercenary's attack
int Soldier_Get_Rate(int level);  // percent, with the bonus of the failures in a row
int Soldier_Get_Cost(SoldierType soldier, int level);
bool IsUnlocked(SoldierType soldier);
bool FightsByMagic(SoldierType soldier, bool promoted);  // the neutral and the promoted follow the hero's job
// Values at the present level, or at one so many levels higher.
int64_t Get_용병스킬피해량(SoldierType soldier, int higher = 0);

// --- Transcendence ---

bool Soldier_Evolution_Condition();  // whether it is still closed
int Get_용병초월수치(SoldierType soldier);
int Get_용병초월비용(int step);
int TranscendenceChance(SoldierType soldier);
int 초월_용병_데미지증가퍼센트(SoldierType soldier, int step);
int Get_용병초월스킬레벨(SoldierType soldier, size_t trait);  // traits count from 0
float Get_용병초월특성수치(SoldierType soldier, size_t trait, int higher = 0);
constexpr int kHitsAPercentLost = 2;  // 세라's third trait trades damage for hits

// --- The stats that all share ---

enum class SoldierStat { Damage, AttackSpeed, CriticalDamage, PhysicalDamage, MagicDamage };
constexpr int kSoldierStats = 5;
constexpr int TopLevelOf(SoldierStat stat) { return stat == SoldierStat::AttackSpeed ? 40 : 2000; }
int Soldier_Damage_Cal(int level);
int Get_용병능력치_레벨(SoldierStat stat);
void Set_용병능력치_레벨(SoldierStat stat, int level);
float Get_용병능력치_수치(SoldierStat stat, int higher = 0);

// --- Promotion ---

// Who is promoted after so many promotions, and to which step.
std::pair<용병의뢰::용병타입, int> 용병승급강화도(int 현재진행);
int PromotionStep(SoldierType soldier);                     // that he has reached
double 실제_용병데미지적용(SoldierType soldier, int step);  // percent; 0 for a step that can't be reached
