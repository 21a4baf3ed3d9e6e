#pragma once
#include "events/minigames/game_rankings.h"

extern const Attraction kRockPaperScissors;
extern const GameRanking kRpsRanking;

enum class Hand { Scissors, Rock, Paper };
enum class Verdict { Draw, Win, Loss };

// One game of rock-paper-scissors: turns until the lives are gone.
struct RpsGame {
  static std::span<const Perk<RpsGame>> Perks();
  explicit RpsGame(int plays);

  void RollBonus();  // for the next turn
  static Hand RivalsPick();
  Verdict Play(Hand own, Hand rival);
  bool IsOver() const { return Life < 1; }
  // Adds the game to the player's sum, and tells whether the ranking has taken that.
  bool Finish();

  int64_t Score = 0;
  int Life = 2;
  int Times_2 = 10, Times_3 = 3;  // chances in percent that a turn doubles or triples a win
  bool Is_AddScore = false;       // a fifth more at the end
  int bonusScore = 1;

 private:
  const engine::ServerTime season_end_ = kRpsRanking.SeasonEnd();
};

bool EnterRockPaperScissors();  // pays for a game

constexpr int kLongestIntroduction = 40;  // letters
bool SaveIntroduction(const std::string& text);

// Somebody of the ranking's best hundred; none where it is empty, can't be read, or the player has drawn himself.
struct Rival {
  std::string player, nickname, introduction;
  int rank = 0;
};
std::optional<Rival> DrawRival();
