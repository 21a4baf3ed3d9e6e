#include "growth/armour/armour_tabs.h"

#include "growth/armour/armour_piece.h"
#include "player/player_info.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"

void InfoTab_방어구::Created() {
  InfoTab_Condition::Created();
  WhileShown(Game().Of<PlayerInfo>().swordsmanship_Level, [this](int) { Lock_Check(); });
}
bool InfoTab_방어구::단계별조건가져오기(int tab) {
  return tab == 0 ||
         Game().Of<PlayerInfo>().swordsmanship_Level >= (tab == 1 ? kReinforceFromLevel : kTranscendFromLevel);
}
void InfoTab_방어구::잠금개방알림(int tab) {
  if (tab == 2) return Publiclibrary::NoticePoPUP(TextsOf{LocalTableType::장비}("방어구초월_알림_재련모두완료"));
  Publiclibrary::NoticePoPUP(engine::Format(
      Publiclibrary::Global_To_Direct_Context("레벨 Lv.{0}부터 이용 가능합니다.", "Available from Lv.{0}"),
      kReinforceFromLevel));
}
