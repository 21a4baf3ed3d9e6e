#include "store/counters.h"

#include "modes/challenges/challenge_stage.h"
#include "server/data_manager.h"
#include "shell/game_manager.h"

void DailyItem::Daily_Init() {
  *this = DailyItem();
  InitTime = DataManager::Now().AddDays(1);
}

void Weekend_Store::Weekend_Init() {
  *this = Weekend_Store();
  Weekend_initTime = DataManager::Get_Init_MonthFirstDay_12AM_ServerTime();
}

void Mileage_Store::Mileage_Init() {
  *this = Mileage_Store();
  Mileage_InitTime = DataManager::Get_Init_Monday_12AM_ServerTime();
}

int Mysterious_Item_Class::Get_MysteriousEgg_Reward() {
  return GameManager::instance->challengeStage->Skyland_Floor / 10 * 5 + 100;
}
int Mysterious_Item_Class::Get_MysteriousEgg_상점경험치() {
  return GameManager::instance->challengeStage->Skyland_Floor + 55;
}
