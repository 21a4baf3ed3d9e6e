#include "battle/damage.h"

#include "engine/numbers.h"

BigInteger Scaled(const BigInteger& damage, double factor) {
  return damage * engine::TruncateBig(factor * 10000) / 10000;
}

BigInteger RaisedByPercent(const BigInteger& damage, double percent) {
  return damage + damage * engine::TruncateBig(percent * 100) / 10000;
}
