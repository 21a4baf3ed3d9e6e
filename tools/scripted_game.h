#pragma once
#include "engine/objects/time.h"
#include "engine/objects/world.h"
#include "server/data_manager.h"
#include "shell/game_manager.h"
#include "workbench.h"

// A game without a window, and a player who buys what he can afford, calls the boss when he has grown, and claims what
// there is to claim.
class ScriptedGame {
 public:
  enum class Habit { NeverStops, ThreeVisitsADay };
  static constexpr double kBetweenVisits = 8 * 3600;  // from one's start to the next one's
  static constexpr double kFirstVisit = 3600;         // and no other is longer

  // Goes on from the data that --data names, if there is any.
  ScriptedGame(const Arguments& arguments, Habit habit);

  // Lets him play until so many seconds after the start, the time away included.
  void PlayUntil(double seconds);
  void SaveAndQuit();

  double Played() const { return played_; }
  int64_t Kills() const { return kills_; }
  double LongestWait() const { return longest_wait_; }  // in seconds of play, for something to buy
  int VisitsInVain() const { return visits_in_vain_; }  // without a new stage
  GameManager& game() { return game_; }
  engine::World& world() { return world_; }

  // Asked every two seconds: whether he fights the bosses now.
  std::function<bool()> wants_boss = [] { return true; };
  std::function<void()> each_frame;

 private:
  void AnswerPopups();
  void Act();
  void Exchange();
  bool HadEnough() const;
  void Away();

  DataFolder folder_;
  engine::Clock clock_;
  GameManager game_;
  DataManager data_;
  engine::World world_;
  Habit habit_;
  double played_ = 0, next_act_ = 0, visit_began_ = 0, bought_at_ = 0, longest_wait_ = 0;
  int64_t kills_ = 0, counted_;
  int reached_ = 0, visits_in_vain_ = 0;
  double reached_at_ = 0, next_boss_ = 0, patience_ = 0;
};
