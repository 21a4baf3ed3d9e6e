#include "events/minigames/bingo/bingo.h"

#include "engine/base/random.h"
#include "server/tables/table.h"

namespace {

const TableOf<Bingo> kTable("BingoGame7", [](TableOf<Bingo>& table) {
  table.Column("Bingo_ClearList", &Bingo::Bingo_ClearList)
      .Within(0, 1)
      .Column("Bingo_RewardCheckList", &Bingo::Bingo_RewardCheckList)
      .Within(0, 1)
      .Column<JsonText>("Bingo_rewardList", &Bingo::Bingo_rewardList, &Bingo::Set_LineClear_Item)
      .AtLeast(0);
});

}  // namespace

std::array<_Reword_Item, 12> Bingo::Set_LineClear_Item() {
  std::array<_Reword_Item, 12> rewards{{{Reword::스피넬, 50000},
                                        {Reword::커버스톤, 50000},
                                        {Reword::영혼석, 60000},
                                        {Reword::어빌리티석, 1200},
                                        {Reword::용병의징표, 1300},
                                        {Reword::찢어진비급서, 2000},
                                        {Reword::유물잔해, 2000},
                                        {Reword::바친제물, 30},
                                        {Reword::잔해가공품, 15},
                                        {Reword::크리스탈, 60000},
                                        {Reword::에테르, 3000},
                                        {Reword::각성촉진제, 30}}};
  engine::Chance("bingo").Shuffle(rewards);
  return rewards;
}
