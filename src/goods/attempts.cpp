#include "goods/attempts.h"

#include "goods/can_pay.h"
#include "shell/public_library.h"

bool AttemptRun::Pay(const _Reword_Item& price) {
  if (!CanPay(price)) return false;
  Publiclibrary::재화값변동(price.reword, -price.Count);
  const auto total = std::ranges::find(spent, price.reword, &_Reword_Item::reword);
  if (total == spent.end()) {
    spent.push_back(price);
  } else {
    total->Count += price.Count;
  }
  return true;
}
