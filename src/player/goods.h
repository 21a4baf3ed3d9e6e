#pragma once
#include "engine/base/numbers.h"
#include "engine/base/property.h"

// The goods that the player's record itself holds.
struct PlayerGoods {
  const BigInteger MaxGold = engine::Power(10, 192);

  engine::Property<BigInteger> gold{0, [this](BigInteger& amount) { amount = std::min(amount, MaxGold); }};
  engine::Property<BigInteger> platinum;
  engine::Property<int> spinel;
  engine::Property<int> coverStone;
  engine::Property<BigInteger> SoulStone;
  engine::Property<int> SwordPaper;
  engine::Property<int> AbilityStone;
  engine::Property<int> SoliderMark;
  engine::Property<int> Accelerant;
  engine::Property<int> MysteriousEgg;
  engine::Property<int> Mine_Crystal;
  engine::Property<int> Ether;
};
