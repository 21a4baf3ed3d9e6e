#include "engine/base/numbers.h"
#include "goods/exchanges.h"
#include "growth/weapon/reinforcement.h"
#include "player/player_info.h"
#include "stand/habit.h"

namespace {

// Where monsters no longer pay gold but the weapon still costs it, he buys it with platinum, a press's worth at a time.
struct GoldExchange : Habit {
  using Habit::Habit;

  void Often() override {
    constexpr int kAttempts = 30;
    if (!ReinforcementNeedsExchange()) return;
    const BigInteger an_attempt = NextReinforcementPrice()->Count / GoldOfAPlatinum() + 1;
    const BigInteger& held = game.playerInfo->platinum;
    if (held < an_attempt) return;
    ExchangeGold(Reword::백금화, engine::ClampTo<int>(std::min<BigInteger>(held, kAttempts * an_attempt))).Run();
  }
};

const HabitEntry kGoldExchange(HabitTurn::Spend, MakeHabit<GoldExchange>);

}  // namespace
