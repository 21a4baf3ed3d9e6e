#pragma once
#include "goods/reword.h"
#include "stand/scripted_game.h"

// Watches a scripted game from its start: what comes in and goes out of each kind of goods, and through whom.
class SimulationReport {
 public:
  explicit SimulationReport(ScriptedGame& run);
  SimulationReport(const SimulationReport&) = delete;

  Json Line() const;   // where he stands
  Json Whole() const;  // the same, and all that has happened so far

 private:
  using ByHabit = std::map<std::string_view, double>;
  struct Account {
    double held = 0;
    ByHabit in, out;
  };

  void FollowGoods();

  ScriptedGame& run_;
  std::map<Reword, Account> goods_;
  std::vector<engine::Connection> following_goods_;
  engine::Connection following_restarts_;
  std::chrono::steady_clock::time_point begin_ = std::chrono::steady_clock::now();
};
