#pragma once
#include "engine/base/numbers.h"
#include "goods/paid_action.h"
#include "shell/public_library.h"

// Whether the player has enough for a price, or for each of its parts.
inline bool CanPay(const _Reword_Item& price) { return Publiclibrary::재화구매가능확인(price.reword, price.Count); }
inline bool CanPayAll(std::span<const _Reword_Item> prices) { return std::ranges::all_of(prices, CanPay); }
// Whether it takes so little of what he has that a red dot may call to it.
inline bool CanSpare(const _Reword_Item& price, int share = 10) { return CanPay({price.reword, price.Count * share}); }
// Whether so many points, which cost nothing, have gathered beside the spent ones that a red dot may call to them.
inline bool HaveGathered(int points, int spent) {
  constexpr int kShare = 10, kLeast = 10, kMost = 100;
  return points >= std::clamp(spent / kShare, kLeast, kMost);
}
// How many times he could pay it.
inline int PayableTimes(const _Reword_Item& price) {
  return engine::ClampTo<int>(Publiclibrary::재화_현재보유개수(price.reword) / price.Count);
}
