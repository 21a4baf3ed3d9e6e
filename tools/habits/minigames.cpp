#include "battle/stage/stage.h"
#include "events/minigames/bingo/bingo_rules.h"
#include "events/minigames/candy/candy_rules.h"
#include "events/minigames/cookie/cookie_rules.h"
#include "events/minigames/excavation/digging.h"
#include "events/minigames/excavation/relic_excavation.h"
#include "events/minigames/gate/gate_run.h"
#include "events/minigames/marble/marble_board.h"
#include "events/minigames/marble/marble_rules.h"
#include "events/minigames/rps/rps_game.h"
#include "events/minigames/slimes/slime_run.h"
#include "events/minigames/war/war_game.h"
#include "shell/red_dot.h"
#include "stand/habit.h"

namespace {

// Takes what is free each day, tries each ranked game once, and spends his dice and coins on the boards.
struct Minigames : Habit {
  using Habit::Habit;
  std::set<const Attraction*> tried;
  bool cookie_house_waits = false, boards_wait = false;
  int baskets = 0, cookie_runs = 0, rolls = 0, bingo_cells = 0, digs = 0;

  bool IsOpen() const override { return game.Of<Stage>().current_Stage >= 30; }  // by then he has found the events
  void EachDay() override { cookie_house_waits = boards_wait = true; }

  void EachVisit() override {
    // The day's first visit may fall into a game's closed hours.
    if (cookie_house_waits && !kCookieHouse.IsClosed() && player.PlayRun(EnterCookieHouse).began) {
      cookie_house_waits = false;
      ++cookie_runs;
    }
    if (DotRule::Waits(kCandyBasket.popup) && OpenCandyBasket() && ClaimCandies({0, 1, 2})) ++baskets;
    TryOnce(kRockPaperScissors, PlayRockPaperScissors);
    TryOnce(kSlimeEvasion, [&] { return player.PlayRun(EnterSlimeEvasion).began; });
    TryOnce(kMiniGameWar, [&] { return player.PlayRun(EnterMiniGameWar, [&] { Bet(); }).began; });
    TryOnce(kSecretGate,
            [&] { return player.PlayRun([] { EnterSecretGate(GateCourse::층10); }, [&] { Climb(); }).began; });

    constexpr int kMostAVisit = 25;
    for (int i = 0; i < kMostAVisit && *game.Of<MarbleBoard>().Event_Dice_Count >= kRollPrice; ++i)
      rolls += RollTheDice().has_value();
    // Once a day the boards get some coins, in turn; the others go to the season's draws.
    constexpr int kForTheBoards = 1000;
    for (const int kept = EventCoins() - kForTheBoards; boards_wait && EventCoins() > kept;) {
      const bool bingo = bingo_cells <= digs;
      if (EventCoins() < (bingo ? 랜덤개방비용 : 발굴비용)) break;
      const int before = EventCoins();
      bingo ? PlayBingo() : DigOnce();
      if (EventCoins() >= before) break;
    }
    boards_wait = false;
  }

  void TryOnce(const Attraction& attraction, const std::function<bool()>& play) {
    if (tried.contains(&attraction) || attraction.IsClosed() || EventCoins() < attraction.price) return;
    if (play()) tried.insert(&attraction);
  }

  static bool PlayRockPaperScissors() {
    if (!EnterRockPaperScissors()) return false;
    RpsGame duel(1);
    while (!duel.IsOver()) {
      duel.RollBonus();
      duel.Play(Hand::Rock, RpsGame::RivalsPick());
    }
    return duel.Finish();
  }

  void Bet() {
    if (!player.Shows(kMiniGameWar.Say("응원", kMiniGameWar.Say("레드")))) player.Tap(kMiniGameWar.Say("레드"));
  }
  void Climb() {
    if (player.Shows(kSecretGate.Say("이동"))) player.Tap(kSecretGate.Say("이동"));
  }

  void PlayBingo() {
    bingo_cells += 랜덤개방().has_value();
    for (int line = 0; line < kBingoLines; ++line) {
      if (IsLineWaiting(line)) 라인별보상(line);
    }
    if (std::ranges::all_of(std::views::iota(0, kBingoLines), IsLineComplete)) 빙고판초기화();
  }

  void DigOnce() {
    if (AreAllTreasuresFound()) LayNewDigBoard();
    const auto& cells = game.Of<RelicExcavation>().RelicExcavationStatus_List;
    const auto covered = std::ranges::find(cells, false, &RelicExcavation::RelicExcavationStatus::IsOpen);
    digs += Dig(static_cast<int>(covered - cells.begin())).has_value();
  }

  bool Answer(engine::Object& popup) override {
    constexpr std::array<std::string_view, 4> kResults{"과자집부수기결과", "슬라임피하기결과", "승부맞추기결과",
                                                       "비밀관문결과"};
    if (std::ranges::count(kResults, popup.name) == 0) return false;
    player.Tap("확인");
    return true;
  }

  void Report(Json& line) const override {
    line["minigames"] = {{"baskets", baskets}, {"cookie_runs", cookie_runs}, {"tried", tried.size()},
                         {"rolls", rolls},     {"bingo_cells", bingo_cells}, {"digs", digs}};
  }
};

const HabitEntry kHabit(HabitTurn::Play, MakeHabit<Minigames>);

}  // namespace
