#include "battle/run/contents_manager.h"
#include "game_test.h"
#include "server/time_away.h"
#include "stand/habit.h"

namespace {

using namespace engine;

struct Diary : Habit {
  using Habit::Habit;
  bool IsOpen() const override { return player.Played() > 5; }
  void EachDay() override { story += "day "; }
  void EachVisit() override { story += "visit "; }
  void Report(Json& line) const override { line["diary"] = story; }
  std::string story;
};

// From noon on: visits at 12, 20 and 4 o'clock.
TEST(ScriptedGameTest, HabitsHaveTheirDaysAndVisits) {
  ScriptedGame player({}, ScriptedGame::Pace::ThreeVisitsADay);
  player.wants_boss = [] { return false; };  // so that he leaves soon
  player.Add(MakeHabit<Diary>(player));
  const auto story_at = [&](double seconds) {
    player.PlayUntil(seconds);
    Json line;
    player.Report(line);
    return line.at("diary");
  };
  EXPECT_EQ(story_at(4), "");
  EXPECT_EQ(story_at(10), "day visit ");
  EXPECT_EQ(story_at(2 * ScriptedGame::kBetweenVisits + 10), "day visit visit day visit ");
}

TEST(ScriptedGameTest, GetsHisTimeAwayAfterARestart) {
  ScriptedGame player({}, ScriptedGame::Pace::ThreeVisitsADay);
  player.wants_boss = [] { return false; };
  player.restarts = true;
  for (const char* habit : {"Ladders", "GoldCave", "UnknownMen"}) player.Drop(habit);  // a run's end would bring it too
  player.PlayUntil(ScriptedGame::kBetweenVisits);
  EXPECT_GT(*Game().Of<TimeAway>().unpaid, 400);
  player.PlayUntil(ScriptedGame::kBetweenVisits + 10);
  EXPECT_LT(*Game().Of<TimeAway>().unpaid, 1);
}

// A ladder whose popup has no countdown: its first button leads back, the other to the next fight.
struct Ladder : ContentsManager {
  void Success_Event() override { PopupManager::Open_PopUP("a rung"); }
};
struct Rung : PopUp_abstract {};

struct Climbing : Habit {
  using Habit::Habit;
  bool Answer(Object& popup) override {
    if (popup.name != "a rung") return false;
    player.Tap("a ladder");
    return true;
  }
};

TEST(ScriptedGameTest, ComesBackFromARun) {
  const Template kLadder(Template::Kind::Scene, "a ladder", [](Object& scene) { scene.NewChild().Add<Ladder>(); });
  const Template kRung = Popup<Rung>("a rung", [](Ui& ui, Rung&) {
    for (const char* scene : {"MainScene", "a ladder"}) {
      Button* button = ui.Button("×");
      button->SetText(scene);
      button->OnClick([scene] { Game().InStartFadeAnim(scene); });
    }
  });
  const int errors = ErrorCount();
  ScriptedGame player({}, ScriptedGame::Pace::NeverStops);
  player.PlayUntil(1);
  EXPECT_FALSE(player.PlayRun([] {}).began);

  const auto wins_of = [&](int possible) {
    const ScriptedGame::Run run = player.PlayRun([] { Game().InStartFadeAnim("a ladder"); },
                                                 [&] {
                                                   auto& end = player.world.Find<Ladder>()->Player_Stage_;
                                                   if (end != Player_Stage::Nomal) return;
                                                   end = possible-- > 0 ? Player_Stage::Win : Player_Stage::Death;
                                                 });
    EXPECT_EQ(player.world.SceneName(), "MainScene");
    return std::pair(run.won, run.lost);
  };
  EXPECT_EQ(wins_of(3), std::pair(1, 0));
  player.Add(MakeHabit<Climbing>(player));
  EXPECT_EQ(wins_of(3), std::pair(3, 1));
  EXPECT_EQ(ErrorCount(), errors);
}

}  // namespace
