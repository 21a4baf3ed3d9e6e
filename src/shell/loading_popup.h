#pragma once
#include "engine/widgets/ui.h"

// A text that moves on while something is being fetched, for as long as it is shown.
class LoadingPopup : public engine::Component {
 public:
  engine::Part<engine::Text> LoadingText;
  std::vector<std::string> LoadingContents{"Loading..", "Loading...", "Loading...."};

  void Shown() override { Run(); }
  void Run();
  void Stop() { run_.Stop(); }

 private:
  engine::Routine MoveOn();
  engine::Routine::Handle run_;
};
