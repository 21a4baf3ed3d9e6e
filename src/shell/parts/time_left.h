#pragma once
#include "engine/objects/time.h"
#include "engine/widgets/ui.h"
#include "server/game_clock.h"

// Counts down to the end of a season, a sale or a wait:
//
//   TimeLeftPill(ui)->Until(NextMonday(), [this] { Refresh(); });
class TimeLeft : public engine::Component {
 public:
  // `ended` is called once, when the game's clock has reached the end, so that the rules agree with it by then.
  void Until(engine::ServerTime end, std::function<void()> ended = nullptr);
  void UntilEach(engine::ServerTime (*next)());  // begins anew at each end
  engine::Part<engine::Text> text;               // any text will do, where the pill doesn't suit
  void Frame() override;

 private:
  void Update();
  std::optional<engine::ServerTime> end_;
  std::function<void()> ended_;
  int64_t shown_ = -1;
};
TimeLeft* TimeLeftPill(engine::Ui& ui, const engine::Box& box = {.height = 44});
