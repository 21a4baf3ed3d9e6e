#include "goods/attempts.h"

#include "shell/public_library.h"

bool AttemptRun::Pay(const _Reword_Item& price) {
  if (!Publiclibrary::재화구매가능확인(price.reword, price.Count)) return false;
  Publiclibrary::재화값변동(price.reword, -price.Count);
  const auto total = std::ranges::find(spent, price.reword, &_Reword_Item::reword);
  if (total == spent.end()) {
    spent.push_back(price);
  } else {
    total->Count += price.Count;
  }
  return true;
}
