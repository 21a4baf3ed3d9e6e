#pragma once
#include "backend/backend.h"
#include "game_test.h"
#include "player/player_info.h"
#include "server/mailbox.h"
#include "shell/public_library.h"
#include "store/store.h"

class StoreFixture : public GameTest {
 protected:
  void Begin(PlayerKind kind = PlayerKind::New) {
    StartInMainScene(kind);
    StopTheFight();
  }
  // Each label in turn, letting what it opens start.
  void Taps(std::initializer_list<const char*> labels) {
    for (const char* label : labels) {
      Tap(label);
      Frames(2);
    }
  }
  void OpenShop(const char* which = "상점") { Taps({"GeneralStore_Info", which}); }

  BigInteger Mailed(Reword kind) const {
    BigInteger sum;
    for (const auto& [id, mail] : game.Of<Mailbox>().postItems_User) {
      if (Publiclibrary::PostNameToReword(mail.reword) == kind) sum += mail.Price;
    }
    return sum;
  }
};
