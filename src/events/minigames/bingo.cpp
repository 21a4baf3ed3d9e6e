#include "events/minigames/bingo.h"

#include "engine/base/random.h"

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
