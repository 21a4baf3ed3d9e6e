#pragma once
#include "backend/backend.h"
#include "game_test.h"
#include "goods/goods_kinds.h"
#include "growth/relics/relics.h"
#include "player/stats/calculate_manager.h"
#include "shell/public_library.h"

// A game for the relic menu's tests.
class RelicFixture : public GameTest {
 protected:
  Relics& relics() const { return game.Of<Relics>(); }
  CalculateManager& slots() const { return game.Of<CalculateManager>(); }

  static void Have(Reword kind, int count) {
    GoodsKind::Find(kind)->WithAmount([count](auto& amount) { amount = count; });
  }
  void BeRich() const {
    using enum Reword;
    for (const Reword kind : {스피넬, 유물잔해, 영혼석, 바친제물, 잔해가공품, 빛나는제련석, 어빌리티석, 크리스탈}) {
      Have(kind, 1'000'000'000);
    }
  }
  void CompleteTiers(int tiers) const {
    for (int i = 0; i < tiers; ++i) std::ranges::fill(relics().Item[i], Relics::kRelicCaps[i]);
  }
};
