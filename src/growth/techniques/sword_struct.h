#pragma once
#include "prelude.h"

// One of the five steps of a swordsmanship technique. The first alone names the level, the interval and the text.
struct Sword_Struct {
  int Count = 0;
  BigInteger Percent;
  std::string Context_ko, Context_en;
  int Level = 0;
  int Interval = 0;
};
