// Receipts of purchases: each counts once, for its own product, and only from a store that the service accepts.
#include "backend/requests/receipts.h"

#include "backend/subjects/settings.h"

namespace backend {
namespace {

constexpr size_t kShortestTransaction = 16;

std::vector<std::string> AcceptedStores(Context& context) {
  if (TakesPracticeReceipts(context)) return {kPracticeStore};
  return {};
}

struct Purchase {
  std::string store, transaction, product;
};

Purchase Accepted(Context& context, const Input& input) {
  const Input receipt(input.Object("receipt"));
  Purchase purchase{receipt.Text("store"), receipt.Text("transactionId"), receipt.Text("productId")};
  if (purchase.transaction.size() < kShortestTransaction || purchase.product.empty()) {
    Refuse(400, "BadParameter", "that is no receipt");
  }
  if (purchase.product != input.Text("productId")) Refuse(400, "BadParameter", "the receipt is for another product");
  if (std::ranges::count(AcceptedStores(context), purchase.store) == 0) {
    Refuse(403, "StoreNotAccepted", "receipts of this store don't count here");
  }
  return purchase;
}

[[noreturn]] void RefuseUsed() { Refuse(409, "ReceiptUsed", "the receipt has been used"); }

Json Stores(Context& context, const Input&) { return {{"stores", AcceptedStores(context)}}; }

Json Validate(Context& context, const Input& input) {
  const Purchase purchase = Accepted(context, input);
  if (context.Run("SELECT 1 FROM receipts WHERE store = $1 AND id = $2", purchase.store, purchase.transaction)) {
    RefuseUsed();
  }
  return Json::object();
}

Json Use(Context& context, const Input& input) {
  const Purchase purchase = Accepted(context, input);
  const Query entered =
      context.Run("INSERT INTO receipts VALUES ($1, $2, $3, $4, $5) ON CONFLICT DO NOTHING", purchase.store,
                  purchase.transaction, purchase.product, context.player, ToText(context.now));
  if (entered.changed == 0) RefuseUsed();
  return Json::object();
}

const SubjectEntry kReceipts({
    .name = "receipts",
    .schema = {R"(
CREATE TABLE receipts (store TEXT NOT NULL, id TEXT NOT NULL, product TEXT NOT NULL, player TEXT NOT NULL,
                       used_at TEXT NOT NULL, PRIMARY KEY (store, id));
)"},
    .operations = {{"purchaseStores", Stores}, {"validateReceipt", Validate}, {"useReceipt", Use}},
});

}  // namespace
}  // namespace backend
