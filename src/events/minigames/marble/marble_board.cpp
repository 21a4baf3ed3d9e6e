#include "events/minigames/marble/marble_board.h"

#include "server/tables/table.h"

namespace {

const TableOf<MarbleBoard> kMarbleBoard("MiniGame_2", [](TableOf<MarbleBoard>& table) {
  table.Column("Dice_Count", &MarbleBoard::Event_Dice_Count)
      .AtLeast(0)
      .Column<JsonText>("Mokimable", Its<Event_RaduMarble>)
      .AfterRead([](MarbleBoard& game, const Json&) {
        CheckRange(game.MarbleCount, 0, 29);
        CheckRange(game.FinishesCount, 0, std::numeric_limits<int>::max());
      });
});

}  // namespace
