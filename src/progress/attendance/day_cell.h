#pragma once
#include "goods/goods_widgets.h"

// One day of a board, as a leaf of a calendar.
class DayCell : public engine::Component {
 public:
  enum class State { Coming, Due, Claimed };
  // A day that was due and now is claimed is stamped before the player's eyes, and its goods fly.
  void Show(State state);

  Reword kind{};
  engine::Color color;
  engine::Part<engine::Panel> leaf;
  engine::Part<engine::Text> day;
  engine::Part<MaterialSetting> goods;
  engine::Part<engine::Object> stamp;

 private:
  State state_ = State::Coming;
};

// The leaves of a board in a grid. `label` is a key whose place takes the day's number, which counts from 1 unless
// `numbers` has them.
struct DayGrid {
  std::span<const _Reword_Item> rewards;
  int columns = 5;
  std::string_view label;
  engine::Color color;
  std::span<const int> numbers = {};
};
std::vector<DayCell*> DayCells(engine::Ui& ui, const DayGrid& grid);
