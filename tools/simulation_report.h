#pragma once
#include "goods/reword.h"
#include "stand/scripted_game.h"

// Watches a scripted game from its start: when features open and are first used, and what comes in and goes out of
// each kind of goods, and through which habit.
class SimulationReport {
 public:
  explicit SimulationReport(ScriptedGame& run);
  SimulationReport(const SimulationReport&) = delete;

  Json Line();   // where he stands; features are timed as exactly as this is asked for
  Json Whole();  // the same, and all that has happened so far

 private:
  using ByHabit = std::map<std::string_view, double>;
  struct Account {
    double held = 0;
    ByHabit in, out;
  };

  void FollowGoods();
  void Note(const std::string& feature, const char* event, bool has_happened);

  ScriptedGame& run_;
  std::map<Reword, Account> goods_;
  std::vector<engine::Connection> following_goods_;
  engine::Connection following_restarts_, following_modes_;
  Json first_figures_, features_;
  std::chrono::steady_clock::time_point begin_ = std::chrono::steady_clock::now();
};
