#pragma once
#include "stand/stand.h"

class Habit;

// A game with a player who comes, goes and answers popups. All else that he does is a habit; see habit.h.
class ScriptedGame : public Stand {
 public:
  enum class Pace { NeverStops, ThreeVisitsADay };
  static constexpr double kBetweenVisits = 8 * 3600;  // from one's start to the next one's
  static constexpr double kFirstVisit = 3600;         // and no other is longer

  ScriptedGame(const StandOptions& options, Pace pace, PlayerKind kind = PlayerKind::New);
  ~ScriptedGame();
  void Add(std::unique_ptr<Habit> habit);  // after those that have registered themselves
  void Drop(std::string_view habit);       // by the name of its type; throws for one that he hasn't

  // Lets him play until so many seconds after the start, the time away included. A run is played to its end.
  void PlayUntil(double seconds);
  void Report(Json& line) const;  // the habits' figures

  double Played() const { return played_; }
  double InGame() const { return in_game_; }          // without the time away
  double VisitBegan() const { return visit_began_; }  // when he last came back
  int64_t Kills() const { return kills_; }
  int VisitsInVain() const { return visits_in_vain_; }  // without a new stage

  // The name of the habit that is at work; else "Popups" or "MainStage".
  std::string_view Doing() const { return doing_; }

  bool knows_the_game = false;  // from the start, so he is never new
  bool hasty = false;           // he buys at first sight, and keeps nothing for what matters more
  bool restarts = false;        // he ends the game after each visit, instead of leaving it in his pocket
  engine::Signal<> Restarted;   // all records are new then
  engine::Signal<> Acted;       // each habit has had its turn

  // --- For habits ---

  bool HasNewStage() const { return reached_at_ >= visit_began_; }  // in this visit
  // For how long he has been on the main stage without a new stage, a run or a break.
  double Stalled() const { return played_ - busy_at_; }

  // What he leaves of his goods for later.
  template <typename Amount>
  Amount Keeps(Amount reserve) const {
    return hasty ? Amount() : reserve;
  }
  // In his first hour he acts more slowly, and keeps to what the quests show him.
  bool IsNew() const;

  struct Run {
    bool began = false;
    int won = 0, lost = 0;  // the fights; there are several where a popup leads on to the next one
  };
  // Calls `enter`, and where that changes the scene, plays until he is back in the main scene. `play` is called each
  // frame of the run in which no popup is open, for games that want a hand. A popup that no habit answers is left to
  // its countdown; without one he presses its buttons, the first one first.
  Run PlayRun(const std::function<void()>& enter, const std::function<void()>& play = nullptr);
  // In the main scene: takes what the open popups offer, the last button first, or closes them.
  void AnswerPopups();

  // Asked every two seconds: whether he fights the bosses now.
  std::function<bool()> wants_boss = [] { return true; };
  std::function<void()> each_frame;  // outside of runs

 private:
  struct Kept {
    std::unique_ptr<Habit> habit;
    std::string name;
    engine::ServerTime day;  // of its last EachDay
    int visit = -1;
    bool dropped = false;
  };

  void Step();
  void Act();
  Run FollowRun(const std::function<void()>& play);
  bool HabitAnswers(engine::Object& popup);
  void PressUntilClosed(engine::Object& popup, bool last_first);
  bool HadEnough() const;
  void Away();

  Pace pace_;
  std::deque<Kept> habits_;
  std::string_view doing_ = "MainStage";
  double played_ = 0, next_act_ = 0, visit_began_ = 0, reached_at_ = 0, busy_at_ = 0, in_game_ = 0;
  int64_t kills_ = 0, counted_;
  int reached_ = 0, visits_in_vain_ = 0;
};
