#pragma once
#include "backend/backend.h"
#include "server/session.h"
#include "store/purchases/purchase.h"

// So that the player can buy whatever there is.
inline void FillPurse() {
  for (const char* setting : {"practiceMoneyADay", "practiceMoneyMost"}) {
    OwnService()->Command({"set", setting, "1000000000"});
  }
  IAPManager::AskService();
}
