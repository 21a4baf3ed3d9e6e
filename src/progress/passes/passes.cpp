#include "progress/passes.h"

#include "backend/request.h"
#include "server/game_clock.h"
#include "server/save.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"
#include "shell/public_library.h"

static const RecordOf<Passes, PassEvent> kRecord;
static const OnDeed kCountsKills([](Deed deed, int kills) {
  if (deed == Deed::MonsterKilled) Game().Of<Passes>().Monster_Count += kills;
});
static const OnClock kDailyPass([] { Game().Of<Passes>().PassInitCheck(NextMidnight()); });

void LevelPass::LevelPass_Init() {
  IsBuy = false;
  Free_List.assign(steps, false);
  Pay_List.assign(steps, false);
}

void PassEvent::PassInit() {
  Free_Count.fill(false);
  Pass_Count.fill(false);
  Monster_Count = 0;
  Pass_initTime = NextMidnight();
}

void PassEvent::PassInitCheck(engine::ServerTime InitTime) {
  if (InitTime <= Pass_initTime) return;  // equal: it was renewed in this day's first instant
  Publiclibrary::Queue_Log("패스", {{"일일패스갱신", InitTime.ToText()}, {"갱신전시간", Pass_initTime.ToText()}});
  PassInit();
  Save();
}
