#include "growth/manuals/manual_tabs.h"

#include "growth/manuals/manual_actions.h"
#include "player/player_info.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"

void InfoTab_비급각성::Created() {
  InfoTab_Condition::Created();
  WhileShown(Game().Of<Awakening_SwordInfo>().Awakening_AddScore, [this](int) { Lock_Check(); });
  for (const Manual& manual : Manuals()) WhileShown(manual.Field(), [this](Special_SwordLevel) { Lock_Check(); });
  if (Game().Of<PlayerInfo>().Awakening_Condtion()) Select(1);
}
bool InfoTab_비급각성::단계별조건가져오기(int tab) {
  if (tab == 1) return Game().Of<PlayerInfo>().Awakening_Condtion();
  return tab == 0 || Game().Of<Awakening_SwordInfo>().Awakening_AddScore >= kTraitsFromScore;
}
void InfoTab_비급각성::잠금개방알림(int tab) {
  if (tab == 2) return Publiclibrary::NoticePoPUP(TextsOf{LocalTableType::스킬}("비급특성_잠금"));
  Publiclibrary::NoticePoPUP_Global_To_Direct("일반 비급 모두 Max시 개방",
                                              "Unlocked after Normal Secret Manual All are Max");
}
