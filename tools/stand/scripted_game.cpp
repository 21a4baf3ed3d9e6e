#include "stand/scripted_game.h"

#include <boost/core/demangle.hpp>

#include "battle/run/contents_manager.h"
#include "battle/stage/stage.h"
#include "engine/base/log.h"
#include "progress/passes.h"
#include "progress/quest.h"
#include "shell/popup.h"
#include "stand/habit.h"

using namespace engine;

namespace {

constexpr double kBetweenActs = 2, kBetweenSlowActs = 4;
constexpr double kSettled = 30 * 86'400;  // by then little happens from one moment to the next
constexpr double kShortVisit = 240, kHopefulVisit = 720;
constexpr double kBored = 60;     // without a new stage
constexpr double kReading = 0.5;  // until he answers a popup in a run
constexpr double kLongestCountdown = 12;
constexpr double kLongestScene = 1800;  // of a run; after that he is stuck

// Nobody opens twelve screens in his first minute. He finds these when he has done so many main quests: where a quest
// or its finger leads him there, and the rest one by one.
constexpr std::pair<std::string_view, int> kFoundAfter[]{
    {"RelicMenu", 2}, {"GoldCave", 4},  {"Pets", 7},        {"FreeGoods", 8}, {"Mail", 8},
    {"Events", 11},   {"Armourer", 12}, {"UnknownMen", 17}, {"Shopping", 19}, {"WisdomCave", 20}};

bool HasFound(std::string_view habit) {
  const int done = Game().Of<Quest>().Main_Index;
  return std::ranges::none_of(kFoundAfter, [=](const auto& row) { return done < row.second && row.first == habit; });
}

}  // namespace

ScriptedGame::ScriptedGame(const StandOptions& options, Pace pace, PlayerKind kind) : Stand(options), pace_(pace) {
  SignIn(kind);
  world.LoadScene("MainScene");
  counted_ = game.Of<Passes>().Monster_Count;
  for (const auto make : HabitEntry::All()) Add(make(*this));
}

ScriptedGame::~ScriptedGame() = default;

void ScriptedGame::Add(std::unique_ptr<Habit> habit) {
  const Habit& added = *habit;
  const std::string type = boost::core::demangle(typeid(added).name());
  habits_.push_back({std::move(habit), type.substr(type.rfind(':') + 1)});
}

void ScriptedGame::Drop(std::string_view habit) {
  const auto found = std::ranges::find(habits_, habit, &Kept::name);
  if (found == habits_.end()) throw std::invalid_argument(Format("he has no habit {0}", habit));
  found->dropped = true;
}

bool ScriptedGame::IsNew() const {
  constexpr int kBeyondTheFirstHour = 125;  // a stage; a saved player may begin there
  return !knows_the_game && played_ < kFirstVisit && game.Of<Stage>().current_Stage <= kBeyondTheFirstHour;
}

void ScriptedGame::Report(Json& line) const {
  for (const Kept& kept : habits_) kept.habit->Report(line);
}

void ScriptedGame::PlayUntil(double seconds) {
  while (played_ < seconds) {
    Step();
    if (world.SceneName() != "MainScene") FollowRun(nullptr);  // a popup has led him away
    if (each_frame) each_frame();
    if (played_ < next_act_) continue;
    next_act_ = played_ + (IsNew() || played_ > kSettled ? kBetweenSlowActs : kBetweenActs);
    doing_ = "Popups";
    AnswerPopups();
    Act();
    doing_ = "MainStage";
    Acted();
    if (pace_ == Pace::ThreeVisitsADay && HadEnough()) Away();
  }
}

void ScriptedGame::Step() {
  world.Frame();
  played_ += kFrameTime;
  in_game_ += kFrameTime;
  const int64_t now = game.Of<Passes>().Monster_Count;  // begins anew each day
  kills_ += std::max<int64_t>(now - counted_, 0);
  counted_ = now;
}

void ScriptedGame::Act() {
  const ServerTime today = Now().Date();
  const int visit = static_cast<int>(played_ / kBetweenVisits);
  for (Kept& kept : habits_) {
    if (kept.dropped || (IsNew() && !HasFound(kept.name)) || !kept.habit->IsOpen()) continue;
    if (game.IsChangingScene()) FollowRun(nullptr);  // nothing can be tapped under the fade
    doing_ = kept.name;
    if (std::exchange(kept.day, today) != today) kept.habit->EachDay();
    if (std::exchange(kept.visit, visit) != visit) kept.habit->EachVisit();
    kept.habit->Often();
  }
  if (game.Of<Stage>().current_Stage > reached_) {
    reached_ = game.Of<Stage>().current_Stage;
    reached_at_ = busy_at_ = played_;
  }
}

// --- Runs ---

ScriptedGame::Run ScriptedGame::PlayRun(const std::function<void()>& enter, const std::function<void()>& play) {
  FollowRun(nullptr);  // no scene can be entered while another one is on its way
  AnswerPopups();
  enter();
  // An entry may have to wait for the service.
  for (int i = 0; i < 3 && !game.IsChangingScene(); ++i) Step();
  if (!game.IsChangingScene()) return {};
  return FollowRun(play);
}

ScriptedGame::Run ScriptedGame::FollowRun(const std::function<void()>& play) {
  Run run{.began = true};
  Ref<ContentsManager> fight, counted;
  Ref<Object> popup;
  double scene_since = played_, popup_since = played_;
  while (game.IsChangingScene() || world.SceneName() != "MainScene") {
    Step();
    busy_at_ = played_;
    if (!fight && !game.IsChangingScene()) fight = world.Find<ContentsManager>();
    if (fight && counted.Get() != fight.Get() && fight->Player_Stage_ != Player_Stage::Nomal) {
      counted = fight;
      ++(fight->Player_Stage_ == Player_Stage::Win ? run.won : run.lost);
    }
    Object* top = PopupManager::Top();
    if (popup != top) popup = top, popup_since = played_;
    if (game.IsChangingScene()) {
      scene_since = popup_since = played_;
    } else if (world.SceneName() == "MainScene") {
      break;
    } else if (played_ - scene_since > kLongestScene) {
      LogError("the scripted player finds no way out of " + world.SceneName());
      game.InStartFadeAnim("MainScene");
    } else if (!top) {
      if (play) play();
    } else if (played_ - popup_since >= kReading && HabitAnswers(*top)) {
      popup_since = played_;
    } else if (played_ - popup_since >= kLongestCountdown) {
      PressUntilClosed(*top, false);
    }
  }
  return run;
}

// --- Popups ---

void ScriptedGame::AnswerPopups() {
  for (int tries = 0; PopupManager::Count() > 0 && tries < 10; ++tries) {
    Object& popup = *PopupManager::Top();
    if (!HabitAnswers(popup)) PressUntilClosed(popup, true);
    world.Frame();
  }
}

bool ScriptedGame::HabitAnswers(Object& popup) {
  return std::ranges::any_of(habits_, [&](const Kept& kept) { return kept.habit->Answer(popup); });
}

void ScriptedGame::PressUntilClosed(Object& popup, bool last_first) {
  const std::vector<Button*> found = popup.GetAllBelow<Button>();
  std::vector<Ref<Button>> buttons(found.begin(), found.end());
  if (last_first) std::ranges::reverse(buttons);
  const Ref<Object> asking = &popup;
  const auto unanswered = [&] { return asking && asking == PopupManager::Top() && !game.IsChangingScene(); };
  for (const Ref<Button>& button : buttons) {
    if (button) button->Click();
    world.Frame();
    if (!unanswered()) return;
  }
  PopupManager::Close_PopUp();
}

// --- Visits ---

// The first time he stays to the end. Later he leaves when nothing new comes any more, but not at once, and without
// a new stage he tries for a while longer.
bool ScriptedGame::HadEnough() const {
  const double visit = played_ - visit_began_, least = HasNewStage() ? kShortVisit : kHopefulVisit;
  return visit >= kFirstVisit || (visit_began_ > 0 && visit >= least && Stalled() >= kBored);
}

void ScriptedGame::Away() {
  if (!HasNewStage() && reached_ < game.Of<Stage>().MaxStage) ++visits_in_vain_;
  visit_began_ = (std::floor(played_ / kBetweenVisits) + 1) * kBetweenVisits;
  if (restarts) {
    Quit();
    clock.Advance(visit_began_ - played_);
    SignIn();
    game.InStartFadeAnim("MainScene");  // which brings the main interface, and that the greeting with his time away
    Restarted();
  } else {
    Sleep(visit_began_ - played_);
  }
  played_ = busy_at_ = visit_began_;
  next_act_ = played_ + 1;
}
