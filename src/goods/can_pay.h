#pragma once
#include "engine/base/numbers.h"
#include "goods/paid_action.h"
#include "shell/public_library.h"

// Whether the player has enough for a listed price, or for each of its parts.
inline bool CanPay(const _Reword_Item& listed) {
  return Publiclibrary::재화구매가능확인(listed.reword, PriceNow(listed).Count);
}
inline bool CanPayAll(std::span<const _Reword_Item> listed) { return std::ranges::all_of(listed, CanPay); }
// How many times he could pay it.
inline int PayableTimes(const _Reword_Item& listed) {
  return engine::ClampTo<int>(Publiclibrary::재화_현재보유개수(listed.reword) / PriceNow(listed).Count);
}
