#include "shell/parts/time_left.h"

#include "server/game_clock.h"
#include "shell/parts/lines.h"
#include "shell/parts/part_texts.h"

using namespace engine;

constexpr int64_t kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;

// "3d 4h" from a day on, below that "04:05:06".
static std::string DurationText(int64_t seconds) {
  seconds = std::max<int64_t>(seconds, 0);
  if (seconds >= kDay) return PartText("일시간", seconds / kDay, seconds % kDay / kHour);
  return Format("{0:00}:{1:00}:{2:00}", seconds / kHour, seconds % kHour / kMinute, seconds % kMinute);
}

void TimeLeft::Until(ServerTime end, std::function<void()> ended) {
  end_ = end;
  ended_ = std::move(ended);
  shown_ = -1;
  Update();
}

void TimeLeft::UntilEach(ServerTime (*next)()) {
  Until(next(), [this, next] { UntilEach(next); });
}

void TimeLeft::Frame() {
  if (!end_) return;
  Update();
  if (Now() < *end_) return;
  end_.reset();
  if (const auto ended = std::exchange(ended_, nullptr)) ended();
}

void TimeLeft::Update() {
  // The game's clock moves once a minute. What the player has lived through since then is counted, but ends nothing.
  const ServerTime known = Now(), now = std::min(ExactNow(), known.AddMinutes(1));
  const auto left = static_cast<int64_t>(std::ceil(std::max(*end_ - now, 0.0)));
  const bool over = known >= *end_;
  if (std::exchange(shown_, left) == left && !over) return;
  text->Set(over ? PartText("종료") : DurationText(left));
  text->SetColor(left < kHour ? theme::kYellow : theme::kWhite);
}

TimeLeft* TimeLeftPill(Ui& ui, const Box& box) {
  Box pill = box;
  pill.flow = Flow::Row;
  pill.gap = 8;
  pill.padding = {12, 3, 16, 3};
  pill.along = Align::Center;
  return ui.Part<TimeLeft>(pill, [&](TimeLeft& time) {
    time.object().Add<Panel>(theme::kWell);
    ui.Image("⏳", {.width = 30, .height = 30});
    time.text = OneLine(ui, theme::kBody);
  });
}
