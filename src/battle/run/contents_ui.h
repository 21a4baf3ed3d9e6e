#pragma once
#include "battle/health_bar.h"

// What every run of a mode shows over the fight: its floor, its boss's health, the time that is left, who has dealt how
// much, and the way out.
class ContentsUI : public engine::Component {
 public:
  static ContentsUI& Make(engine::Object& parent);

  void Created() override;
  void UI_Start();  // the bars come in, for the beginning of the fight

  engine::Part<engine::Text> Current_Floor;   // for modes with floors, from the start on
  engine::Part<HealthBar> BossHp;             // for the boss to use as his own
  engine::Part<engine::Object> boss;          // what it stands in
  engine::Part<engine::Text> result;          // what was reached: the total damage, or what a mode counts
  engine::Part<engine::Slider> Timer_slider;  // the run's only clock, in seconds
  engine::Part<engine::Text> time;
  engine::Part<engine::Object> clock;                   // what these two stand in
  std::function<std::string(float seconds)> time_text;  // without it, the whole seconds
  engine::Part<engine::Button> 던전나가기, 딜미터기열기;
  engine::Part<engine::Object> bars;  // a column, to which a mode may add its own rows
  bool paid_before = false;           // see RunRules
};
