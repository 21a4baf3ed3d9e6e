#pragma once
#include "store/purchases/products.h"

// The player's money for the practice store.
struct PracticePurse {
  int64_t money = 0, a_day = 0, most = 0;
};

// The purchase client. Its one store is the practice store, which takes no real money.
//
// The service judges a receipt, and uses it up, in one transaction with all that it brings. So what fails has cost
// nothing, whenever the game ends or the line fails, and he taps again.
class IAPManager {
 public:
  static std::string GetProduct(const Product& product);  // its price, as the store writes it

  // Whether the service takes the store's receipts, as far as is known. `AskService` finds out.
  static inline engine::Property<bool> StoreIsOpen{true};
  static void AskService();

  static inline engine::Property<PracticePurse> OwnPurse{PracticePurse{}};  // as far as is known
  static bool CanPay(const Product& product) { return OwnPurse->money >= product.PracticePrice(); }

  // A tap on a buy button: opens the store's popup, or tells why not.
  static void Purchase(const Product& product);
  // The store has sold it. Tells the player how that ends, and the caller whether it was delivered.
  static bool ProcessPurchase(const Product& product, const Json& receipt);

  // After each delivery and each claim of a free package.
  static inline engine::Signal<> Delivered;
};

// Or tells the player why not.
bool ClaimFreePackage(const Product& package);
