#pragma once
#include "events/minigames/game_rankings.h"
#include "events/minigames/war/battle.h"

extern const Attraction kMiniGameWar;
extern const GameRanking kWarRanking;

// A game of the match-guess war: rounds of growing armies, until the player has bet on the losers.
class MiniGame_War_Manager {
 public:
  using Team = 승부맞추기::Team;
  static constexpr int Base_Score = 100;  // times the round, for a right guess

  MiniGame_War_Manager() { GameReady(); }
  void GameReady();  // new armies, which wait for the bet
  void GameStart(Team team);
  void Step(float seconds);
  bool IsDecided() const { return battle->beaten.has_value(); }
  bool IsLost() const { return IsDecided() && battle->beaten == SelectTeam; }
  GameRanking::Posted ServerSave() const;  // logs the game and posts a new best

  std::unique_ptr<승부맞추기::Battle> battle;
  std::optional<Team> SelectTeam;
  int Round = 0;  // that were begun
  int64_t Current_Score = 0;
};

bool EnterMiniGameWar();
