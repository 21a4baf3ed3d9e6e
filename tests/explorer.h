#pragma once
#include "engine/widgets/ui.h"
#include "stand/stand.h"

class ContentsManager;

// All that a stray tap could spend, start or throw away. It may open a question.
std::set<std::string> WhatHeHas(Stand& stand);

// One tap, one deed. A finger that trembles taps again at once, and a hasty one a moment later: before he can have seen
// what the first has done, that does nothing. Nor does Return, after a tap that has led to another window.
void TapTwice(Stand& stand, engine::Button& button);

// A curious player: behind one button of the main screen he taps everything once, page by page and popup by popup. His
// finger trembles, so each tap is two; where the second does something else than the first, the test fails.
// Fights are decided for him, so that he doesn't depend on the balance: he wins a mode's first run and loses the next.
class Explorer {
 public:
  explicit Explorer(Stand& stand) : stand_(stand) {}

  // Goes on until he has met all of `wanted`, or nothing is left to tap; gives those that he never met. Other popups he
  // closes unread, but for the one behind the entry and those that only ask.
  std::set<std::string> Explore(std::string_view entry, std::set<std::string> wanted);

 private:
  // What he remembers of a popup, or of a scene without one.
  struct Place {
    std::set<std::string> tried, tried_tabs;
    std::map<std::string, int> alike;  // taps by label: the rows of a list all lead to the same
    int visits = 0, runs = 0;
    size_t tried_before = 0, waited_at = 0;  // how much he had tried when he last left it, and waited in it
    bool covered = false, finished = false;
  };
  // A tap on the way to where he is.
  struct Step {
    std::string from, button, to;
  };

  std::string Here() const;
  std::set<std::string> OpenPlaces() const;
  bool IsOfInterest() const;
  bool TapNext();
  void Leave();
  void PlayToTheEnd(Place& scene);
  bool WaitForAChange(double seconds);  // of the popup or the scene
  void CountRun();
  void Settle();
  void Retrace();

  Stand& stand_;
  std::map<std::string, Place> places_;
  std::vector<Step> trail_;
  engine::Ref<ContentsManager> run_;
  double run_began_ = 0;
  engine::Ref<engine::Object> sheet_;  // what the entry has opened, where that is no popup
  std::vector<engine::Ref<engine::Button>> tapped_;
  std::set<std::string> wanted_, missed_;
};
