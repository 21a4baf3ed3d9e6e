#pragma once
#include "backend/request.h"

namespace backend {

// The store that takes no money.
constexpr const char* kPracticeStore = "PracticeStore";

// What a store gives for a purchase.
inline Json Receipt(const std::string& store, const std::string& product, const std::string& transaction) {
  return {{"store", store}, {"productId", product}, {"transactionId", transaction}};
}

// {"stores"}: the names of those whose receipts count. {"purse"}: the player's money for the practice store, as
// {"money", "aDay", "most"}.
inline Request PurchaseStores() { return {"purchaseStores"}; }
// It is used from now on, and paid. It belongs into one transaction with what it has bought. 400 for a receipt that is
// ill-formed or for another product, 402 when the purse holds too little, 403 when its store doesn't count, 409 when
// anybody has used it.
inline Request UseReceipt(const Json& receipt, const std::string& product) {
  return {"useReceipt", {{"receipt", receipt}, {"productId", product}}};
}

}  // namespace backend
