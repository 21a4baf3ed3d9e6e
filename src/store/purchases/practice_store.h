#pragma once
#include "engine/widgets/ui.h"

struct Product;

// Play money, as the store writes it.
std::string PracticeMoney(int64_t amount);

// The player's purse for it, and how that fills.
struct PracticePurseCard : engine::Component {
  engine::Part<engine::Text> money, filling;
  void Created() override;
  static PracticePurseCard* Make(engine::Ui& ui);
};

// The popup of the store that takes no real money. Its receipt goes to `IAPManager::ProcessPurchase`.
void OpenPracticeStore(const Product& product);
