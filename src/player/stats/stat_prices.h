#pragma once
#include "engine/base/numbers.h"

// What the levels of the stat shop cost. Each gives the price of `count` levels, of which `first` is the first.
namespace stat_prices {

BigInteger Attack(int count, int first);
BigInteger Health(int count, int first);
BigInteger CriticalRate(int count, int first);
BigInteger CriticalDamage(int count, int first);
BigInteger Armor(int count, int first);
BigInteger StatAttack(int count, int first);
BigInteger FinalSoulAttack(int count, int first);
BigInteger SoulAttack(int count, int first);  // soul stones
BigInteger Platinum(int count, int first);    // each of the three final stats

}  // namespace stat_prices
