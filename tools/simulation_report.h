#pragma once
#include "goods/reword.h"
#include "goods_sources.h"
#include "stand/feature.h"
#include "stand/scripted_game.h"

// Watches a scripted game from its start: whether he keeps to the plan, when features open and are first used, how the
// ladders are climbed, what comes in and goes out of each kind of goods, and through which habit, and how long he sees
// nothing new.
class SimulationReport {
 public:
  explicit SimulationReport(ScriptedGame& run);
  SimulationReport(const SimulationReport&) = delete;

  Json Line();   // where he stands
  Json Whole();  // the same, and all that has happened so far; its times are days since the start

  // Whether his stage was within a quarter of the plan's at each of its marks so far.
  bool KeptToPlan() const;

 private:
  using ByHabit = std::map<std::string_view, double>;
  struct Account {
    double held = 0;
    ByHabit in, out;
    double received = 0;          // the last day on which some came in
    std::optional<double> spent;  // and went out
  };
  struct Course {
    std::optional<double> opened, used, ended;
    int best = 0;      // progress; the ranked ladders begin anew each week
    double moved = 0;  // when it last rose, or opened
    double longest_standstill = 0;
    int stood_at = 0;
  };
  struct Mark {
    double seconds;
    int planned, reached;
  };

  struct Visit {
    double began = 0;
    int from = 1;
    double gain = 0;  // in percent of the stages before it
  };

  double Day() const;
  void FollowGoods();
  void Look();
  void LookAtVisit();
  void LookAt(const Feature& feature, Course& course) const;
  void LookAtGuide();
  void ReportFeatures(Json& line) const;
  double LongestWithoutNews() const;
  void ReportGoods(Json& line) const;

  ScriptedGame& run_;
  const Features features_ = AllFeatures();
  std::map<std::string, Course> courses_;  // of these and of the modes
  std::vector<Mark> marks_;
  Visit visit_, best_visit_;  // the best one after the first week
  Json guide_;
  double next_look_ = 0;
  std::map<Reword, Account> goods_;
  GoodsSources sources_{run_};
  std::vector<engine::Connection> following_goods_, following_;
  std::clock_t begin_ = std::clock();
};
