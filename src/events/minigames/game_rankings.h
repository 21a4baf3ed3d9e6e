#pragma once
#include "events/minigames/attractions.h"
#include "goods/paid_action.h"
#include "server/rankings.h"

// A minigame's ranking. The service ends its seasons and mails its prizes.
struct GameRanking {
  const char* id;
  const char* table;   // in which the player's score is kept,
  const char* column;  // and where
  // Luck and skill multiply the points of some games, so the end lies far beyond what anybody reaches.
  int64_t most = 1'000'000'000'000;
  backend::Season season = backend::Season::Month;
  std::string (*shown)(int64_t score) = nullptr;  // in its rows; without it, in short units
  int places = 50;                                // that are listed

  // For the `RankingEntry` in the game's file, with the prizes of the month's games or with its own.
  struct Band {
    int last_rank;
    Reword goods;
    int count;
  };
  static constexpr int kAllOthers = std::numeric_limits<int>::max();
  backend::Ranking Describe(const char* mail) const;  // with the month's
  backend::Ranking Describe(const char* mail, std::span<const Band> prizes) const;

  // 0 for who has no rank; none where the service didn't tell, which must never count as 0.
  std::optional<int64_t> OwnScore() const;  // with one that waits to be posted
  std::optional<int64_t> TopScore() const;  // waits for the answer
  bool Post(int64_t score) const;           // see PostScore
  engine::ServerTime SeasonEnd() const { return EndOfSeason(season); }

  // Brings `best` up to date, since a season may have ended during the game, and posts a score that beats it.
  enum class Posted { NoBest, Best, Failed };
  Posted PostBest(int64_t& best, int64_t score) const;
};

// The entry of every ranked game: its hours, the score that it builds on, its price, and the fade to its scene if it
// has one. Without that score nothing is paid.
bool EnterGame(const Attraction& game, const std::function<bool()>& read_score, PaidAction entry,
               const std::string& scene = {});
// For `read_score`: takes the player's own score from the ranking.
std::function<bool()> ReadInto(int64_t& score, const GameRanking& ranking);

// What a game is like for who has played it so often since the app was started.
template <typename Rules>
struct Perk {
  int plays;
  void (*apply)(Rules&);
};
template <typename Rules>
void ApplyPerks(Rules& rules, std::span<const Perk<Rules>> perks, int plays) {
  for (const Perk<Rules>& perk : perks) {
    if (plays >= perk.plays) perk.apply(rules);
  }
}
