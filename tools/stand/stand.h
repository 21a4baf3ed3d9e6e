#pragma once
#include "engine/base/temporary_folder.h"
#include "engine/objects/world.h"
#include "server/game_clock.h"
#include "server/play.h"
#include "server/save.h"
#include "server/session.h"
#include "server/upkeep.h"
#include "shell/game_manager.h"

namespace engine {
class Template;
}

// As whom a player begins whom the service doesn't know yet. See late_player.h.
enum class PlayerKind { New, Late };

// Signs in the player of the data folder and loads all that the start does. One who was saved goes on at his own date.
void SignIn(PlayerKind kind = PlayerKind::New);

struct StandOptions {
  std::filesystem::path data;  // the folder of a saved player; empty: a new one, which is gone afterwards
  bool copied = false;         // plays with a copy of it
  uint64_t seed = 1;
};

// A game without a window, and the hand that plays it: what the tests, `./dev look` and the scripted player stand on.
// What can't be done, such as a tap on what isn't there, throws. The data of who plays on this machine is never
// touched.
class Stand {
 public:
  explicit Stand(const StandOptions& options = {});

  // --- Beginning and ending ---

  // Loads the player within this call and without leaving the scene.
  void SignIn(PlayerKind kind = PlayerKind::New) { ::SignIn(kind); }
  // Signs in and goes to the main scene, with its interface and without the popups of the start.
  void StartInMainScene(PlayerKind kind = PlayerKind::New);
  // Changes the scene as the game does, and waits until it is there. Popups that open by themselves stay.
  void GoTo(const std::string& scene);
  // The hero leaves the main stage until it is built anew, so that nothing drops while goods are counted.
  void StopTheFight();

  // These end the game and leave a new one that nobody has signed in to yet. `game` and `world` keep their places, but
  // every record and object is new: references to the old ones must not be used any more.
  void Quit();  // saves, as by the exit button
  void Kill();  // only what was sent to the service survives
  // The same, and the player is back after some hours: signed in, and in the main scene if he was in a scene.
  void Restart(double hours_away = 0);
  void KillAndRestart(double hours_away = 0);

  // Opens a popup, panel or scene alone, filled with its example.
  void OpenTemplate(const engine::Template& made);
  static std::vector<std::string> ScreenNames();  // of all these

  // --- Time ---

  void Frames(int count);
  void Wait(double seconds);
  void WaitUntil(const std::function<bool()>& condition, double seconds = 10);
  // The app sleeps so long, as in a pocket.
  void Sleep(double seconds);
  // The same; then the game has learned the time, and the popups that greet the player are closed unanswered.
  void PassHours(double hours);
  void PassDays(double days) { PassHours(24 * days); }

  // --- The finger ---

  // Scrolls a widget into sight and taps it, staying on it for some frames. Nothing else may lie over it.
  void Tap(engine::TouchTarget& widget, int held = 0);
  // The same for the first widget below `within` that has this label and can be reached. A label is a text without its
  // tags, a picture ("⚙️"), the popup that an icon opens, or an object's name. A Korean one is found in English too.
  void Tap(const engine::Object& within, std::string_view label, int held = 0);
  // An icon, a bottom tab or any other button: of the top popup where one is open.
  void Tap(std::string_view label, int held = 2);

  // --- The eye ---

  // Whether a visible text is this one, or contains it; tags don't count.
  bool Shows(std::string_view text);
  bool ShowsPart(std::string_view part);
  std::string Notice();    // the newest that is shown; empty without one
  std::string TopPopup();  // its name; empty without one

  // --- The service ---

  // Requests of an operation ("transaction"; empty: all) fail from now on, or the next few of them.
  void Refuse(const std::string& operation = {}, int times = std::numeric_limits<int>::max(), int status = 500);
  void RefuseNothing();
  // The service takes no saves any more, and the game has noticed it.
  void CutOff();
  // The line of another player of the same service, until the game ends. One who is new there gets this nickname and a
  // copy of the rows of him who plays.
  backend::Session& OtherPlayer(const std::string& nickname);
  // Quits. Who signs in next is the player of this nickname, who may be new, or one who has played here before.
  void SwitchPlayer(const std::string& nickname);

  const engine::TemporaryFolder folder;                             // of the player's data, unless another was given
  engine::Clock clock{engine::ServerTime(2026, 3, 2, 12).ToUtc()};  // a Monday
  GameManager game;
  engine::World world{clock};

 private:
  void AskToSave();
  void StartAnew();
  void ComeBack(bool to_main_scene, double hours_away);
  bool Reach(engine::TouchTarget& widget);
  void TapAmong(std::vector<const engine::Object*> roots, std::string_view label, int held);

  std::map<std::string, std::unique_ptr<backend::Session>> others_;  // by nickname
};
