#pragma once
#include "engine/objects/world.h"
#include "engine/widgets/ui.h"
#include "goods/reword.h"

// Something to reach, how far the player is, and what it pays: a row of the missions, the adventure road, the
// achievements and the growth guides.
//
//   list = GoalList(ui, GoalRow::kHeight, {.height = 900});
//   list->Show(count, [](GoalRow& row, size_t i) { row.Show({.title = …, .claim = [i] { return Claim(i); }}); });
class GoalRow : public engine::Component {
 public:
  static constexpr float kHeight = 124, kHeightWithAbout = 148;

  struct Face {
    engine::Picture picture;
    engine::PanelLook frame = engine::theme::kFrame;
    int stars = 0;  // below the picture; from a few on, the frame is set with jewels
    std::string title, about;
    int done = 0, target = 1;
    std::string count;  // in place of "3 / 10"
    _Reword_Item reward;
    bool claimed = false;
    // Tells whether it paid; the goods then fly, and the list is filled anew. Without it the row has no button.
    std::function<bool()> claim;
  };
  void Show(Face face);
  // After `Show`: another use for the button.
  void Offer(const std::string& label, const engine::ButtonLook& look, std::function<void()> tap);
  void FlyReward();

  engine::Part<engine::Panel> card, frame;
  engine::Part<engine::Image> picture, jewels, goods;
  std::array<engine::Part<engine::Image>, 6> stars;
  engine::Part<engine::Text> title, about, count, amount;
  engine::Part<engine::Slider> bar;
  engine::Part<engine::Button> button;
  engine::Part<engine::Object> tick;

 private:
  void Claim(const std::function<bool()>& claim);
  Reword kind_{};
  bool waits_ = false;  // to be claimed
};
engine::List<GoalRow>* GoalList(engine::Ui& ui, float row_height, const engine::Box& box);

// After a claim by a held button: the first row that still waits takes the place of the claimed one, and so lies under
// the finger. A tap moves nothing, as the next may be meant for any row in sight.
template <typename T>
void NextTakesPlace(std::vector<T>& order, const T& claimed, const std::function<bool(const T&)>& waits) {
  if (!engine::World::Get().touch.IsDown()) return;
  const auto place = std::ranges::find(order, claimed), next = std::ranges::find_if(order, waits);
  if (place == order.end() || next == order.end()) return;
  next > place ? std::rotate(place, next, next + 1) : std::rotate(next, next + 1, place + 1);
}

// The windows of these lists are wider than most.
constexpr engine::Box kWideWindow{.width = 700, .flow = engine::Flow::Column, .gap = 14, .padding = 20};
// Where their InfoButton stands.
constexpr engine::Box kInfoInWideHead{.width = 56, .height = 56, .anchor = {1, 0}, .offset = {-96, 32}, .apart = true};
