#include "modes/challenges/challenge_allowances.h"

#include "modes/challenges/pve_class.h"
#include "modes/challenges/wisdom_cave_state.h"
#include "server/data_manager.h"
#include "shell/game_manager.h"

static engine::ServerTime NextFiveOClock() {
  const engine::ServerTime now = DataManager::Now(), today = now.Date().AddHours(5);
  return now < today ? today : today.AddDays(1);
}

static WisdomCaveState& Cave() { return Game().Of<WisdomCaveState>(); }

const Allowance kWisdomCaveEntries({.table = TableList::WisdomCave,
                                    .instant = [] { return &Cave().Wisdom_Init_DateTime; },
                                    .refill = [] { Cave().Wisdom_Rank_Count = Cave().Wisdom_Max_Rank_Count; },
                                    .next = NextFiveOClock});

const Allowance kArenaTickets({.table = TableList::PVE,
                               .instant = [] { return &Game().pVEClass->Init_Time; },
                               .refill = [] { Game().pVEClass->Enter_Ticket = Game().pVEClass->PVE_Max_Enter_Count; },
                               .log = "PVE",
                               .log_key = "점수초기화"});
