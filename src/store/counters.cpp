#include "store/counters.h"

#include "modes/challenges/challenge_stage.h"
#include "server/game_clock.h"
#include "server/save.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"
#include "store/store.h"

// By the clock and not by the shop's screens, as products are also bought and delivered elsewhere.
static const OnClock kRenewed([] {
  Game().Of<Store>().RenewCounters();
  Game().Of<Store>().ExpBoost_Refresh();
});

void DailyItem::Daily_Init() {
  *this = DailyItem();
  InitTime = NextMidnight();
}

void Weekend_Store::Weekend_Init() {
  *this = Weekend_Store();
  Weekend_initTime = NextMonth();
}

void Mileage_Store::Mileage_Init() {
  *this = Mileage_Store();
  Mileage_InitTime = NextMonday();
}

void Weekly_Store::Weekly_Init() {
  *this = Weekly_Store();
  Weekly_InitTime = NextMonday();
}

void Store::RenewCounters() {
  const engine::ServerTime now = Now();
  const bool month = now >= Weekend_initTime, mileage = now >= Mileage_InitTime, week = now >= Weekly_InitTime,
             day = now.Date() >= InitTime.Date();
  if (!month && !mileage && !week && !day) return;
  if (month) Weekend_Init();
  if (mileage) Mileage_Init();
  if (week) Weekly_Init();
  if (day) Daily_Init();
  Save();
}

void Store::ExpBoost_Refresh() {
  if (!ExpBoost_Package || ExpBoost_EndTime() >= Now()) return;
  ExpBoost_Package = false;
  Save();
}

int Mysterious_Item_Class::Get_MysteriousEgg_Reward() { return Challenges().Skyland_Floor / 10 * 5 + 100; }
int Mysterious_Item_Class::Get_MysteriousEgg_상점경험치() { return Challenges().Skyland_Floor + 55; }
