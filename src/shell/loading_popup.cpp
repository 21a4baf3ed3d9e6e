#include "shell/loading_popup.h"

using namespace engine;

void LoadingPopup::Run() {
  Stop();
  if (!LoadingContents.empty()) run_ = Start(MoveOn());
}

Routine LoadingPopup::MoveOn() {
  while (true) {
    for (const std::string& text : LoadingContents) {
      LoadingText->Set(text);
      co_await RealSeconds(0.2);
    }
    co_await NextFrame();
  }
}
