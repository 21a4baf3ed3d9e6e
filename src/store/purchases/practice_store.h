#pragma once

struct Product;

// The popup of the store that takes no money. Its receipt goes to `IAPManager::ProcessPurchase`.
void OpenPracticeStore(const Product& product);
