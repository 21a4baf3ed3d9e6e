#pragma once

// The hero's level from which on the shop of the mysterious egg is open.
constexpr int kEggShopLevel = 45000;
