#pragma once
#include "engine/base/geometry.h"
#include "engine/base/signal.h"

// A round of the match-guess war, without its picture.
namespace 승부맞추기 {

enum class UnitState { Idle, Run, Attack, Death };
enum class Team { 블루, 레드 };
enum class 속성 { 물리, 마법 };
enum class Special {
  없음,
  지속체력회복,
  공격속도증가,
  모든유닛공격력증가,
  최대체력증가,
  치명타확률증가,
  회피율상승,
  물리공격피해감소,
  마법공격피해감소,
  물리속성공격증가,
  마법속성공격증가,
  전체피해감소
};
int AmountOf(Special skill);

enum class Kind { 격투가, 마검사, 암살자, 마법사, 광전사, 마도사, 창기사, 용기사, 성기사, 마녀, 루크 };
enum class Blow { Direct, Area, Missile, Everyone };

struct UnitStats {
  int HP, Damage;
  float AttackDelay, Range, MoveSpeed;
  속성 공격속성;
  Blow blow = Blow::Direct;
  int critical_Rate = 10, Evasionrate = 0, 전체피해감소 = 0;
  std::array<int, 2> 피해감소{}, 공격력증가{};  // by attribute
};

struct Unit_FSM : UnitStats {
  Unit_FSM(Kind kind, Team team, engine::Vec2 place);
  bool IsAlive() const { return state != UnitState::Death; }
  int Suffers(int damage, bool critical, 속성 attribute) const;  // what is left of a blow that hits

  Kind kind;
  Team Myteam;
  engine::Vec2 place;
  UnitState state = UnitState::Idle;
  int Health;
  float facing;
  Unit_FSM* Enemy = nullptr;
  float since_swing = 0, swing_every = 0;  // seconds
  bool blow_due = false;
};

struct Missile {
  const Unit_FSM* from;
  Unit_FSM* Enemy;
  engine::Vec2 place;
};

// What a unit has taken, for those who show it.
struct Wound {
  const Unit_FSM* from = nullptr;
  int damage = 0;
  bool missed = false, critical = false;
  속성 attribute{};
};

class Battle {
 public:
  static constexpr float kBlowAfter = 0.2f;  // seconds from the beginning of a swing
  static constexpr float kAreaRadius = 2;

  struct Army {
    std::vector<Kind> kinds;
    Special skill{};
    static Army Random(int count);
  };
  Battle(const Army& blue, const Army& red);
  Battle(const Battle&) = delete;

  void GameStart();
  void Step(float seconds);
  int Living(Team team) const;
  Special SkillOf(Team team) const { return skills_[std::to_underlying(team)]; }

  std::vector<Unit_FSM> units;  // never resized: they point to each other
  std::vector<Missile> missiles;
  std::optional<Team> beaten;  // the first to have nobody left
  engine::Signal<const Unit_FSM&, Wound> Struck;
  engine::Signal<const Unit_FSM&> Swung, Died, Strengthened;

 private:
  void UseSkill(Unit_FSM& unit, float before);
  void Act(Unit_FSM& unit, float seconds);
  Unit_FSM* GetNearTarget(const Unit_FSM& unit);
  void Land(Unit_FSM& unit);
  bool Fly(Missile& missile, float seconds);  // whether it is gone
  void Hit(const Unit_FSM& attacker, Unit_FSM& target);

  std::array<Special, 2> skills_;
  float time_ = 0;
};

}  // namespace 승부맞추기
