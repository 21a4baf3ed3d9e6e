#include "shell/locked_tabs.h"

#include "growth/manuals/awakening_sword_info.h"
#include "growth/pets/pet_state.h"
#include "player/player_info.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"

using namespace engine;

namespace {

constexpr int kMoriFromRadu = 1300, kArtsFromScore = 5, kRelicsFromLevel = 35000;

bool Level(int level) { return Game().playerInfo->swordsmanship_Level >= level; }

}  // namespace

void InfoTab_펫::Created() {
  InfoTab_Condition::Created();
  WhileShown(Game().Of<PetState>().Radu.Pet_Count, [this](int) { Lock_Check(); });
}
bool InfoTab_펫::단계별조건가져오기(int tab) {
  return tab != 1 || Game().Of<PetState>().Radu.Pet_Count >= kMoriFromRadu;
}
void InfoTab_펫::잠금개방알림(int) {
  Publiclibrary::NoticePoPUP(GameManager::Text(LocalTableType::펫팝업, "알림_모리개방조건", kMoriFromRadu));
}

void InfoTab_비급각성::Created() {
  InfoTab_Condition::Created();
  WhileShown(Game().awakening_SwordInfo->Awakening_AddScore, [this](int) { Lock_Check(); });
  PlayerSpecialSwords& swords = *Game().playerInfo;
  for (auto* level : {&swords.Strong_Sword, &swords.Fast_Sword, &swords.Defense_Sword, &swords.Basic_Sword_Damage,
                      &swords.Basic_Sword_Speed, &swords.Fast_Sword_Damage}) {
    WhileShown(*level, [this](Special_SwordLevel) { Lock_Check(); });
  }
  if (Game().playerInfo->Awakening_Condtion()) Select(1);
}
bool InfoTab_비급각성::단계별조건가져오기(int tab) {
  if (tab == 1) return Game().playerInfo->Awakening_Condtion();
  return tab == 0 || Game().awakening_SwordInfo->Awakening_AddScore >= kArtsFromScore;
}
void InfoTab_비급각성::잠금개방알림(int tab) {
  if (tab == 2) return Publiclibrary::NoticePoPUP(GameManager::Text(LocalTableType::스킬, "비급특성_잠금"));
  Publiclibrary::NoticePoPUP_Global_To_Direct("일반 비급 모두 Max시 개방",
                                              "Unlocked after Normal Secret Manual All are Max");
}

void InfoTab_방어구::Created() {
  InfoTab_Condition::Created();
  WhileShown(Game().playerInfo->swordsmanship_Level, [this](int) { Lock_Check(); });
}
bool InfoTab_방어구::단계별조건가져오기(int tab) { return tab == 0 || Level(tab == 1 ? 10000 : 120000); }
void InfoTab_방어구::잠금개방알림(int tab) {
  if (tab == 2)
    return Publiclibrary::NoticePoPUP(GameManager::Text(LocalTableType::장비, "방어구초월_알림_재련모두완료"));
  Publiclibrary::NoticePoPUP_Global_To_Direct("레벨 Lv.10000부터 이용가능합니다.", "Available from Lv.10000");
}

void Info_IntensiveArtifact_Tab::Created() {
  may_select = [](int tab) { return tab != 2 || Level(kRelicsFromLevel); };
  Info_Tab::Created();
}
