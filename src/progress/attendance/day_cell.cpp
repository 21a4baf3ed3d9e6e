#include "progress/attendance/day_cell.h"

#include "engine/motion/flourish.h"
#include "engine/motion/tween.h"
#include "shell/parts/grades.h"

using namespace engine;

void DayCell::Show(State state) {
  const bool claimed = state == State::Claimed, due = state == State::Due;
  leaf->look = claimed ? theme::kLockedCard : TintedCard(due ? theme::kYellow : color);
  if (due) leaf->look.border = theme::kYellow, leaf->look.border_width = 4;
  day->SetColor(claimed ? theme::kGreen : due ? theme::kYellow : theme::kWhite);
  goods->재화->look.grey = claimed;
  stamp->Show(claimed);
  Shine(object(), due);
  if (std::exchange(state_, state) != State::Due || !claimed) return;
  stamp->scale = {3, 3};
  Tween::ScaleTo(*stamp, {1, 1}, 0.2f, Ease::In).RealTime().AtEnd([this] { Burst(object()); }).Play();
  FlyGoods(object(), kind);
}

std::vector<DayCell*> DayCells(Ui& ui, const DayGrid& grid) {
  const Box leaf{.height = 148, .flow = Flow::Column, .gap = 6, .padding = 6, .across = Across::Center};
  std::vector<DayCell*> cells;
  ui.Grid(grid.columns, {.gap = 8}, [&] {
    for (const _Reword_Item& reward : grid.rewards) {
      const int number = grid.numbers.empty() ? static_cast<int>(cells.size()) + 1 : grid.numbers[cells.size()];
      cells.push_back(ui.Part<DayCell>(leaf, [&](DayCell& cell) {
        cell.kind = reward.reword;
        cell.color = grid.color;
        cell.leaf = &cell.object().Add<Panel>(TintedCard(grid.color));
        cell.day = ui.Text(grid.label, theme::kSmall);
        cell.day->Fill(number);
        cell.goods = GoodsFrame(ui, reward, 96);
        cell.stamp =
            &ui.Image("progress/stamp", {.width = 62, .height = 62, .offset = {22, -4}, .apart = true})->object();
        cell.stamp->rotation = static_cast<float>(number * 7 % 30 - 20);  // no hand stamps twice alike
        cell.stamp->Hide();
      }));
    }
  });
  return cells;
}
