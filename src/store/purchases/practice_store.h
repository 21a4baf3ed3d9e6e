#pragma once

struct Product;

// Play money, as the store writes it.
std::string PracticeMoney(int64_t amount);

// The popup of the store that takes no real money. Its receipt goes to `IAPManager::ProcessPurchase`.
void OpenPracticeStore(const Product& product);
