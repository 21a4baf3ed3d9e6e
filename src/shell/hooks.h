#pragma once
#include "engine/base/signal.h"

namespace engine {
class Component;
}

// A moment at which the ground calls the features without knowing them. A feature registers itself in its own file:
//
//   const SlotsAfterLoad kSlots([] { Game().Of<Relics>().FillSlots(); });
//
// The calls of one moment come in the same order in every run, but none may rely on another. One that throws is logged
// and ends alone.
template <typename Moment, typename... A>
class Hook {
 public:
  explicit Hook(void (*call)(A...)) { Calls().push_back(call); }

  static void Run(A... arguments) {
    for (const auto call : Calls()) engine::Guard([&] { call(arguments...); });
  }

 private:
  static std::vector<void (*)(A...)>& Calls() {
    static std::vector<void (*)(A...)> calls;
    return calls;
  }
};

// All charts and tables are there: a feature fills its slots of the stat calculator. It only calculates from the
// records, so it may run again, and without a service.
using SlotsAfterLoad = Hook<struct SlotsMoment>;
// Then play begins: what pays, saves or asks the service, and timed jobs (`Every`).
using AfterLoad = Hook<struct LoadMoment>;
// Runs each time these seconds of real time have passed, until the game ends.
void Every(double seconds, std::function<void()> run);

// The server has told its time, as it does after the load and then once a minute: for what ends or begins anew.
using OnClock = Hook<struct ClockMoment>;

// Before the save that comes every three minutes (`isAutoSave`), and when the game pauses or ends.
using BeforeSaveBatch = Hook<struct BatchMoment, bool /*isAutoSave*/>;
constexpr int kAutoSaveMinutes = 3;

// The game is being closed, and its last save follows: a run that counts as far as it has come is over.
using OnClosing = Hook<struct ClosingMoment>;

// The main scene has started. Routines and followers of the given component end with the scene, and who walks through
// it is made below that component's object.
using OnMainScene = Hook<struct MainSceneMoment, engine::Component&>;

// A change of scenes has faded in to its end.
using AfterSceneChange = Hook<struct SceneChangeMoment>;
