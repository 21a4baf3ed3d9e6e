#pragma once
#include "engine/base/geometry.h"
#include "engine/base/numbers.h"
#include "engine/base/signal.h"
#include "shell/damage_text.h"

// One hit of an attack, before what the target adds and its armour takes.
struct Dmage_info {
  BigInteger Damage;
  Dmage_Type dmage_Type{};
};

// An attack is an ordered list of hits; a hit's place in it is where its number is shown. A mercenary's come one by
// one, the hero's in pairs: each blow, and the bonus attack after it, which has no damage where none happens.
using Hits = std::vector<Dmage_info>;

// What a target makes of one hit: the numbers that rise over it, whose sum it suffers. Magic has its follow-ups, and
// what can't hurt has none.
struct DealtNumber {
  BigInteger damage;
  Dmage_Type type{};
  engine::Vec2 place;  // from where the target's numbers begin
};
using Dealt = std::vector<DealtNumber>;

// What the hero strikes with.
enum class Sword_Type { 일반검술, 비급격, 비급쾌, 비급벽, 비급본, 비급속, 비급활, 피버타임 };

// Who dealt the damage that the meter adds up.
struct 피해량측정기 {
  enum class 데미지타입 { 모험가, 용병, 도우미 };
  static inline engine::Signal<데미지타입, BigInteger> 딜미터기이벤트;
};

// What armour leaves of a hit: 1 at 0, half at 100; below 0 up to twice the hit. One quotient each, so that a fifth is
// a fifth and not 0.1999.
inline float ArmorFactor(float armor) { return armor < 0 ? (100 - 2 * armor) / (100 - armor) : 100 / (armor + 100); }

// The scale of every factor of a fight: whole 1/10000 parts, by what a factor or a percentage has of them.
BigInteger Scaled(const BigInteger& damage, std::floating_point auto factor) {
  return damage * engine::TruncateBig(factor * 10000) / 10000;
}
BigInteger PercentOf(const BigInteger& damage, std::floating_point auto percent) {
  return damage * engine::TruncateBig(percent * 100) / 10000;
}
BigInteger PercentOf(const BigInteger& damage, std::integral auto percent) { return damage * percent / 100; }

// Raises damage by percentages, one after another.
void Raise(BigInteger& damage, auto... percents) {
  const auto raise = [&](auto percent) {
    if (percent != 0) damage += PercentOf(damage, percent);
  };
  (raise(percents), ...);
}
