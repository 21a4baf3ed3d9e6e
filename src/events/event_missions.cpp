#include "events/event_missions.h"

#include "engine/base/numbers.h"
#include "events/mission_adventure.h"
#include "server/data_manager.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "store/store.h"

void EventMissions::ResetEventMissions() {
  if (DataManager::Now() <= MissionsResetTime) return;
  // A kill may bring this about, so it waits for no answer.
  Publiclibrary::Queue_Log(Game().Of<Store>().EventLogName, {{"미션초기화", DataManager::Now().ToText()}});
  ClearedEventMissions = {};
  for (engine::Property<int>& count : ClearedEventMissionsCount) count = 0;
  MissionsResetTime = DataManager::Get_Init_12AM_ServerTime();
}

void CountForEventMissions(EventDeed deed, int count) {
  using enum EventDeed;
  constexpr std::array kDaily = {황금동굴, 몬스터처치, 알수없는자, 수련장, 스테이지};
  Game().Of<MissionAdventure>().미션_어드벤처_카운팅(deed, count);
  const auto daily = std::ranges::find(kDaily, deed);
  if (daily == kDaily.end()) return;
  EventMissions& missions = Game().Of<EventMissions>();
  missions.ResetEventMissions();
  engine::Property<int>& counted = missions.ClearedEventMissionsCount[static_cast<size_t>(daily - kDaily.begin())];
  counted = engine::AddClamped(*counted, count);
}
