#pragma once
// For the tests, also the test library and its most common comparisons.
#include <gtest/gtest.h>

#include "precompiled/game.h"

namespace precompiled {

template <typename A, typename B = A>
void UseComparison(const A& a = {}, const B& b = {}) {
  EXPECT_EQ(a, b) << a << "";
  EXPECT_NE(a, b);
  EXPECT_LT(a, b);
  EXPECT_LE(a, b);
  EXPECT_GT(a, b);
  EXPECT_GE(a, b);
}

inline void UseTests() {
  UseComparison<int>();
  UseComparison<size_t>();
  UseComparison<size_t, unsigned>();
  UseComparison<int64_t, int>();
  UseComparison<float>();
  UseComparison<double>();
  UseComparison<std::string>();
  UseComparison<BigInteger>();
  UseComparison<BigInteger, int>();
  UseComparison<engine::Property<int>, int>();
  UseComparison<engine::Property<BigInteger>, int>();
  UseComparison<engine::Property<BigInteger>, BigInteger>();
  UseComparison<Json>();
  UseComparison<Json, int>();
  EXPECT_EQ(Json(), "");
}

}  // namespace precompiled
