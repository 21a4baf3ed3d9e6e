#include "events/season/season.h"

#include "battle/stage/offline_reward.h"
#include "events/event.h"
#include "events/event2.h"
#include "events/season/event_menu.h"
#include "progress/passes/reward_track.h"
#include "server/dates.h"
#include "server/game_clock.h"
#include "server/play.h"
#include "server/save.h"
#include "server/tables/table.h"
#include "shell/deeds.h"
#include "shell/public_library.h"
#include "social/mail/notice_board.h"
#include "store/store.h"

using namespace engine;

ServerTime Store::End_Event_Day() { return Game().Of<Dates>().Of(Dated::Season).End(); }
bool Store::Is_End_Event() { return Game().Of<Dates>().Of(Dated::Season).IsOver(); }
bool Event2::Is_End_Event() { return Game().Of<Dates>().Of(Dated::SecondSeason).IsOver(); }
std::string Store::Get_EventGoodsName() { return Publiclibrary::Global_To_Direct_Context("수박", "Watermelon"); }

void ResetColumns(TableName table, std::initializer_list<std::string_view> columns) {
  const auto& all = Table::Of(table).Columns();
  for (const std::string_view name : columns) {
    const auto column = std::ranges::find(all, name, &Table::Column::name);
    if (column == all.end()) throw std::logic_error("no column " + std::string(name));
    column->created ? column->created() : column->absent();
  }
}

namespace {

// What the pass has gathered is its owner's, whether or not he has come for it.
const OnSeasonEnd kPassPays([](std::vector<_Reword_Item>& due) {
  std::ranges::copy(EventTrack().TakeDue(), std::back_inserter(due));
  if (AccruedGoodsWait()) {
    Property<int>& gathered = Game().Of<Event>().Event_accrue_Goods;
    due.push_back({Reword::이벤트재화, *gathered});
    gathered = 0;
  }
});

// The anniversary is over by the end of its month, and its gifts come again in the next year.
const OnNewSeason kNextAnniversary([] { ResetColumns("EventFree", {"Event_2nd_1", "Event_2nd_2", "Event_2nd_3"}); });

void ResetTheSeason() {
  Event& event = Game().Of<Event>();
  const bool has_costume = event.Event_Package_Coustume;  // sold once for all seasons
  ResetColumns("Event_28", {"MonsterCount", "Exchange", "store", "Pass_Free", "Pass_Pay", "Picnic"});
  event.Event_Package_Coustume = has_costume;
}

// However many months have passed, it happens once.
void RenewSeason() {
  Dates& dates = Game().Of<Dates>();
  const ServerTime next = NextMonth();
  if (dates.month_end > next.AddMonths(1)) dates.month_end = next.AddMonths(1);  // a date years ahead was put right
  const Period& season = dates.Of(Dated::Season);
  if (season.end || season.closed || Now() < dates.month_end) return;

  std::vector<_Reword_Item> due;
  OnSeasonEnd::Run(due);
  OnNewSeason::Run();
  ResetTheSeason();
  dates.month_end = next;
  GameManager::Get_Reword(due);
  Save();
  Game().Of<Event>().paid_last_season = !due.empty();
  Game().Of<NoticeBoard>().seen = false;
  CloseEventPopups();
}

// For the season's pass.
const OnDeed kCountsKills([](Deed deed, int number) {
  constexpr CountedDeed kKills[]{{Deed::MonsterKilled}, {Deed::WasAway, kKillsAMinute}};
  for (const CountedDeed& by : kKills) {
    const int kills = by.Count(deed, number);
    if (kills > 0 && !Store::Is_End_Event()) Game().Of<Event>().Event_Monster_Count += kills;
  }
});

const AfterLoad kAtTheStart(RenewSeason);

// Never within a run, whose result still belongs to the old season.
const OnMainScene kWhilePlaying([](Component& scene) {
  const auto renew = [](const ServerTime&) {
    if (IsInPlay()) RenewSeason();
  };
  scene.WhileAlive(Game().Of<GameClock>().time.Changed, renew);
  renew(Now());
});

}  // namespace
