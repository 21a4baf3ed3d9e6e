#pragma once
#include "engine/widgets/widgets.h"

// The glow over the whole picture while fever time lasts. It goes with its hero.
class FeverTime_Effect : public engine::Component {
 public:
  static FeverTime_Effect& Make(engine::Object& hero);
  void Start_Effect(float Time);
  void DesibleFucn() { object().Hide(); }

  void Shown() override;
  void Frame() override;

 private:
  engine::Routine Sound();
  engine::Object* title_ = nullptr;
  std::array<engine::Panel*, 2> glow_{};
};
