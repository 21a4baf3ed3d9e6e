#pragma once
#include "goods/reword.h"
#include "shell/public_library.h"

// Whether the player has enough for a price, or for each of its parts.
inline bool CanPay(const _Reword_Item& price) { return Publiclibrary::재화구매가능확인(price.reword, price.Count); }
inline bool CanPayAll(std::span<const _Reword_Item> price) { return std::ranges::all_of(price, CanPay); }
