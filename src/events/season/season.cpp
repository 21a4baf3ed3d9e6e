#include "events/season/season.h"

#include "events/event.h"
#include "events/event2.h"
#include "events/season/event_menu.h"
#include "goods/goods_kinds.h"
#include "progress/passes/reward_track.h"
#include "server/data_manager.h"
#include "server/dates.h"
#include "server/tables/table.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"
#include "store/store.h"

using namespace engine;

ServerTime Store::End_Event_Day() { return Game().Of<Dates>().Of(Dated::Season).End(); }
bool Store::Is_End_Event() { return Game().Of<Dates>().Of(Dated::Season).IsOver(); }
ServerTime Event2::End_Event_Day() { return Game().Of<Dates>().Of(Dated::SecondSeason).End(); }
bool Event2::Is_End_Event() { return Game().Of<Dates>().Of(Dated::SecondSeason).IsOver(); }
std::string Store::Get_EventGoodsName() { return Publiclibrary::Global_To_Direct_Context("수박", "Watermelon"); }

int RunningMonth() { return DataManager::Now().Year() * 100 + DataManager::Now().Month(); }

void SeasonChange::Reset(TableName table, std::initializer_list<std::string_view> columns) {
  const auto& all = Table::Of(table).Columns();
  for (const std::string_view name : columns) {
    const auto column = std::ranges::find(all, name, &Table::Column::name);
    if (column == all.end()) throw std::logic_error("no column " + std::string(name));
    column->created ? column->created() : column->absent();
  }
}

namespace {

void ResetTheSeason(SeasonChange& change) {
  Event& event = Game().Of<Event>();
  for (const RewardTrack::Prize& due : EventTrack().Due()) change.paid.push_back(due.goods);
  const bool has_costume = event.Event_Package_Coustume;  // sold once for all seasons
  change.Reset("Event_28", {"MonsterCount", "Exchange", "store", "Pass_Free", "Pass_Pay", "Picnic"});
  event.Event_Package_Coustume = has_costume;
  event.Season_Month = RunningMonth();
}

// However many months have passed, it happens once; a clock that was set back changes nothing.
void RenewSeason() {
  Event& event = Game().Of<Event>();
  if (event.Season_Month == 0) event.Season_Month = RunningMonth();
  const Period& dates = Game().Of<Dates>().Of(Dated::Season);
  if (dates.end || dates.closed || RunningMonth() <= event.Season_Month) return;

  SeasonChange change;
  OnNewSeason::Run(change);
  ResetTheSeason(change);
  GameManager::Get_Reword(change.paid);
  DataManager::instance->Server_Save();
  event.season_news = change.paid.empty() ? "새시즌" : "새시즌보상";
}

const AfterLoad kAtTheStart(RenewSeason);

void RenewAndTell() {
  if (!DataManager::IsComplete()) return;
  RenewSeason();
  const std::string news = std::exchange(Game().Of<Event>().season_news, {});
  if (news.empty()) return;
  CloseEventPopups();
  Publiclibrary::NoticePoPUP(TextsOf{"이벤트"}(news));
}

// Never within a run, whose result still belongs to the old season.
const OnMainScene kWhilePlaying([](Component& scene) {
  scene.WhileAlive(DataManager::instance->local_Time.Changed, [](const ServerTime&) { RenewAndTell(); });
  RenewAndTell();
});

}  // namespace
