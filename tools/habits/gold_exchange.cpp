#include "engine/base/numbers.h"
#include "growth/weapon/reinforcement.h"
#include "growth/weapon/weapon.h"
#include "player/player_info.h"
#include "player/stats/stat_shop.h"
#include "stand/habit.h"
#include "store/shops/exchanges.h"

namespace {

// Where monsters no longer pay gold but the weapon still costs it, he buys it with platinum, a press's worth at a time.
// Once nothing costs gold any more, he gives what is left for platinum.
struct GoldExchange : Habit {
  using Habit::Habit;

  void Often() override {
    constexpr int kAttempts = 30;
    const BigInteger worth = *game.Of<PlayerInfo>().gold / GoldOfAPlatinum();
    if (worth > 0 && !NeedsGold()) ExchangeGold(Reword::골드, engine::ClampTo<int>(worth)).Run();
    if (!ReinforcementNeedsExchange()) return;
    const BigInteger an_attempt = NextReinforcementPrice()->Count / GoldOfAPlatinum() + 1;
    const BigInteger& held = game.Of<PlayerInfo>().platinum;
    if (held < an_attempt) return;
    ExchangeGold(Reword::백금화, engine::ClampTo<int>(std::min<BigInteger>(held, kAttempts * an_attempt))).Run();
  }

  bool NeedsGold() const {
    return game.Of<Weapon>().Weapon_Type < game.Of<Weapon>().Change_Platinum_Weapon_Type ||
           std::ranges::any_of(
               StatShop(),
               [](const StatShopRow& row) { return row.PaidIn() == Reword::골드 && row.Level() < row.MaxCount(); });
  }
};

const HabitEntry kGoldExchange(HabitTurn::Spend, MakeHabit<GoldExchange>);

}  // namespace
