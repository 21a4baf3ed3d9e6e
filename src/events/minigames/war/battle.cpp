#include "events/minigames/war/battle.h"

#include "engine/base/random.h"

namespace 승부맞추기 {

using engine::Chance;
using engine::Vec2;
using enum 속성;

namespace {

constexpr UnitStats kKinds[]{
    // health, damage, seconds between blows, range, speed, attribute, blow, critical %, evasion, % less damage
    {420, 22, 0.6f, 0.8f, 2.2f, 물리},                           // 격투가
    {450, 38, 1.1f, 0.9f, 1.8f, 마법},                           // 마검사
    {300, 36, 0.8f, 0.8f, 3, 물리, Blow::Direct, 30, 200},       // 암살자
    {260, 50, 1.4f, 4, 1.4f, 마법, Blow::Missile},               // 마법사
    {440, 52, 1.4f, 0.9f, 2, 물리},                              // 광전사
    {200, 12, 2, 5, 1.2f, 마법, Blow::Everyone},                 // 마도사
    {440, 32, 1, 1.6f, 1.8f, 물리},                              // 창기사
    {480, 20, 1.6f, 1.2f, 1.6f, 물리, Blow::Area},               // 용기사
    {600, 26, 1.2f, 0.9f, 1.5f, 마법, Blow::Direct, 10, 0, 15},  // 성기사
    {280, 34, 1, 3.5f, 1.5f, 마법},                              // 마녀
    {560, 44, 2, 3, 1, 물리, Blow::Missile}};                    // 루크

struct Skill {
  int amount;
  void (*apply)(Unit_FSM& unit, int amount);
  float after = 0;  // seconds into the round
  bool repeats = false;
};
constexpr Skill kSkills[]{
    {0, [](Unit_FSM&, int) {}},
    {15, [](Unit_FSM& unit, int amount) { unit.Health = std::min(unit.Health + amount, unit.HP); }, 3, true},
    {30, [](Unit_FSM& unit, int amount) { unit.AttackDelay *= static_cast<float>(100 - amount) / 100; }, 1},
    {12, [](Unit_FSM& unit, int amount) { unit.Damage += amount; }, 5},
    {150, [](Unit_FSM& unit, int amount) { unit.Health = unit.HP += amount; }},
    {20, [](Unit_FSM& unit, int amount) { unit.critical_Rate += amount; }},
    {100, [](Unit_FSM& unit, int amount) { unit.Evasionrate += amount; }},
    {30, [](Unit_FSM& unit, int amount) { unit.피해감소[std::to_underlying(물리)] += amount; }},
    {30, [](Unit_FSM& unit, int amount) { unit.피해감소[std::to_underlying(마법)] += amount; }},
    {20, [](Unit_FSM& unit, int amount) { unit.공격력증가[std::to_underlying(물리)] += amount; }},
    {15, [](Unit_FSM& unit, int amount) { unit.공격력증가[std::to_underlying(마법)] += amount; }},
    {10, [](Unit_FSM& unit, int amount) { unit.전체피해감소 += amount; }}};

float SquaredDistance(Vec2 a, Vec2 b) { return (a.x - b.x) * (a.x - b.x) + (a.y - b.y) * (a.y - b.y); }
bool Reaches(const Unit_FSM& unit, const Unit_FSM& target, float range) {
  return target.IsAlive() && SquaredDistance(unit.place, target.place) <= range * range;
}
Vec2 Towards(Vec2 from, Vec2 to, float way) { return from + (to - from) * (way / (to - from).Length()); }

}  // namespace

int AmountOf(Special skill) { return kSkills[std::to_underlying(skill)].amount; }

Unit_FSM::Unit_FSM(Kind own_kind, Team team, Vec2 start)
    : UnitStats(kKinds[std::to_underlying(own_kind)]),
      kind(own_kind),
      Myteam(team),
      place(start),
      Health(HP),
      facing(team == Team::블루 ? 1 : -1) {}

int Unit_FSM::Suffers(int damage, bool critical, 속성 attribute) const {
  damage -= damage * 전체피해감소 / 100;
  damage -= damage * 피해감소[std::to_underlying(attribute)] / 100;
  return critical ? damage + damage / 2 : damage;
}

Battle::Army Battle::Army::Random(int count) {
  Army army;
  for (int i = 0; i < count; ++i)
    army.kinds.push_back(static_cast<Kind>(Chance("war game").Range<size_t>(0, std::size(kKinds))));
  army.skill = static_cast<Special>(Chance("war game").Range<size_t>(0, std::size(kSkills)));
  return army;
}

Battle::Battle(const Army& blue, const Army& red) : skills_{blue.skill, red.skill} {
  constexpr size_t kInAColumn = 10;
  constexpr float kApart = 7, kBetweenColumns = 0.5f;
  constexpr float kStagger = 0.42f;  // of every other row to each side, so that nobody hides who stands behind him
  for (const Team team : {Team::블루, Team::레드}) {
    const std::vector<Kind>& kinds = (team == Team::블루 ? blue : red).kinds;
    // Both together stand around the middle of the field.
    const auto rows = static_cast<float>(std::min(kinds.size(), kInAColumn));
    const float depth = std::ceil(static_cast<float>(kinds.size()) / kInAColumn - 1) * kBetweenColumns;
    const Vec2 root{((team == Team::블루 ? -kApart : kApart) - depth) / 2, (rows - 1) / 2};
    for (size_t i = 0; i < kinds.size(); ++i) {
      const Vec2 rank{static_cast<float>(i / kInAColumn) * kBetweenColumns, -static_cast<float>(i % kInAColumn)};
      units.emplace_back(kinds[i], team, root + rank + Vec2{i % 2 == 0 ? kStagger : -kStagger, 0});
    }
  }
}

void Battle::GameStart() {
  for (Unit_FSM& unit : units) {
    unit.state = UnitState::Run;
    const Skill& skill = kSkills[std::to_underlying(SkillOf(unit.Myteam))];
    if (skill.after == 0) skill.apply(unit, skill.amount);
  }
}

int Battle::Living(Team team) const {
  return static_cast<int>(
      std::ranges::count_if(units, [&](const Unit_FSM& unit) { return unit.Myteam == team && unit.IsAlive(); }));
}

void Battle::Step(float seconds) {
  const float before = std::exchange(time_, time_ + seconds);
  for (Unit_FSM& unit : units) {
    if (unit.state == UnitState::Idle || !unit.IsAlive()) continue;
    UseSkill(unit, before);
    Act(unit, seconds);
  }
  std::erase_if(missiles, [&](Missile& missile) { return Fly(missile, seconds); });
}

void Battle::UseSkill(Unit_FSM& unit, float before) {
  const Skill& skill = kSkills[std::to_underlying(SkillOf(unit.Myteam))];
  if (skill.after == 0) return;
  const auto times = static_cast<int>(time_ / skill.after);
  if (times == static_cast<int>(before / skill.after) || (times > 1 && !skill.repeats)) return;
  skill.apply(unit, skill.amount);
  Strengthened(unit);
}

void Battle::Act(Unit_FSM& unit, float seconds) {
  if (unit.state == UnitState::Attack) {
    unit.since_swing += seconds;
    if (unit.since_swing >= kBlowAfter && std::exchange(unit.blow_due, false)) Land(unit);
    if (unit.since_swing < unit.swing_every) return;
  }
  // He keeps to whom he has begun to fight.
  if (unit.state == UnitState::Run || !Reaches(unit, *unit.Enemy, unit.Range)) unit.Enemy = GetNearTarget(unit);
  if (!unit.Enemy) {
    unit.state = UnitState::Idle;
    return;
  }
  unit.facing = unit.Enemy->place.x >= unit.place.x ? 1 : -1;
  if (Reaches(unit, *unit.Enemy, unit.Range)) {
    unit.state = UnitState::Attack;
    unit.since_swing = 0;
    unit.swing_every = unit.AttackDelay;
    unit.blow_due = true;
  } else {
    unit.state = UnitState::Run;
    unit.place = Towards(unit.place, unit.Enemy->place, unit.MoveSpeed * seconds);
  }
}

Unit_FSM* Battle::GetNearTarget(const Unit_FSM& unit) {
  Unit_FSM* nearest = nullptr;
  float least = std::numeric_limits<float>::max();
  for (Unit_FSM& other : units) {
    if (other.Myteam == unit.Myteam || !other.IsAlive()) continue;
    if (const float distance = SquaredDistance(unit.place, other.place); distance <= least) {
      least = distance;
      nearest = &other;
    }
  }
  return nearest;
}

void Battle::Land(Unit_FSM& unit) {
  Swung(unit);
  if (unit.blow == Blow::Direct) return Hit(unit, *unit.Enemy);
  if (unit.blow == Blow::Missile) return missiles.push_back({&unit, unit.Enemy, unit.place});
  for (Unit_FSM& other : units) {
    if (other.Myteam != unit.Myteam && (unit.blow == Blow::Everyone || Reaches(unit, other, kAreaRadius)))
      Hit(unit, other);
  }
}

bool Battle::Fly(Missile& missile, float seconds) {
  constexpr float kMissile_Speed = 8, kArrived = 0.1f;
  if (!missile.Enemy->IsAlive()) return true;
  if (SquaredDistance(missile.place, missile.Enemy->place) <= kArrived) return Hit(*missile.from, *missile.Enemy), true;
  missile.place = Towards(missile.place, missile.Enemy->place, kMissile_Speed * seconds);
  return false;
}

void Battle::Hit(const Unit_FSM& attacker, Unit_FSM& target) {
  constexpr double kEvasionOfAHalf = 800;
  if (!target.IsAlive() || beaten) return;
  Wound wound{.from = &attacker,
              .missed = Chance("war game").Happens(100 * target.Evasionrate / (target.Evasionrate + kEvasionOfAHalf)),
              .critical = Chance("war game").Happens(attacker.critical_Rate),
              .attribute = attacker.공격속성};
  const int damage = attacker.Damage + attacker.공격력증가[std::to_underlying(wound.attribute)];
  if (!wound.missed) wound.damage = target.Suffers(damage, wound.critical, wound.attribute);
  target.Health = std::max(target.Health - wound.damage, 0);
  Struck(target, wound);
  if (target.Health > 0) return;
  target.state = UnitState::Death;
  if (Living(target.Myteam) == 0) beaten = target.Myteam;
  Died(target);
}

}  // namespace 승부맞추기
