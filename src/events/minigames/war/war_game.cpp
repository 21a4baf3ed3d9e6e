#include "events/minigames/war/war_game.h"

#include "engine/base/random.h"
#include "events/minigames/war/mini_game_war.h"
#include "server/rankings.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"

using 승부맞추기::Battle;

constexpr Attraction kMiniGameWar{.popup = "승부맞추기입장",
                                  .texts = "Scene_승부맞추기",
                                  .look = {fair::kBattlefield, "⚔️", engine::Color::Hex(0xff8a7a)},
                                  .price = 500,
                                  .closes = 3,
                                  .opens = 6};
constexpr GameRanking kWarRanking{"MiniGameWar", "MiniGameWar", "Score"};
static const RankingEntry kWarPrizes([] { return kWarRanking.Describe("승부맞추기 보상"); });

void MiniGame_War_Manager::GameReady() {
  constexpr int kLargestArmy = 30;
  const int count = std::min(engine::Chance("war game").Range(Round + 4, 2 * Round + 10), kLargestArmy);
  const Battle::Army blue = Battle::Army::Random(count);
  battle = std::make_unique<Battle>(blue, Battle::Army::Random(count));
  SelectTeam.reset();
}

void MiniGame_War_Manager::GameStart(Team team) {
  if (SelectTeam) return;
  SelectTeam = team;
  ++Round;
  battle->GameStart();
}

void MiniGame_War_Manager::Step(float seconds) {
  if (!SelectTeam) return;
  const auto living = [this] { return battle->Living(Team::블루) + battle->Living(Team::레드); };
  const int before = living();
  const bool decided = IsDecided();
  battle->Step(seconds);
  Current_Score += before - living();
  if (!decided && IsDecided() && !IsLost()) Current_Score += Base_Score * Round;
}

GameRanking::Posted MiniGame_War_Manager::ServerSave() const {
  Publiclibrary::Queue_Log(EventLogName(), {{"종료라운드", Round}, {"획득점수", Current_Score}});
  return kWarRanking.PostBest(Game().Of<MiniGameWar>().TotalScore, Current_Score);
}

bool EnterMiniGameWar() {
  return EnterGame(kMiniGameWar, ReadInto(Game().Of<MiniGameWar>().TotalScore, kWarRanking),
                   {.log = {EventLogName(), {{"승부맞추기입장", "O"}, {"zu코인", EventCoins()}}}}, "MiniGameWar");
}
