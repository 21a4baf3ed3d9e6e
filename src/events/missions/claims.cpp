#include "events/missions/claims.h"

#include "engine/base/enum_name.h"
#include "engine/base/numbers.h"
#include "events/event_missions.h"
#include "events/mission_adventure.h"
#include "events/play_time.h"
#include "events/season/season.h"
#include "goods/goods_lists.h"
#include "goods/paid_action.h"
#include "server/dates.h"
#include "server/game_clock.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"
#include "shell/public_library.h"
#include "shell/red_dot.h"
#include "store/store.h"

using namespace engine;

namespace {

// In the order in which CountForEventMissions counts them.
const Event_Mission_Data kDaily[]{
    {"황금동굴완료", "💰", 1, {Reword::스피넬, 25000}},     {"몬스터처치", "👾", 8000, {Reword::영혼석, 40000}},
    {"알수없는자완료", "👤", 1, {Reword::커버스톤, 30000}}, {"수련장완료", "🥋", 1, {Reword::찢어진비급서, 2500}},
    {"보스진행", "👹", 1, {Reword::용병의징표, 450}},
};
constexpr std::array kAdventureMinutes{10, 30};  // the two missions that every step has
constexpr int kMinutesAStep = 120;

BigInteger Held(Reword kind) { return Publiclibrary::재화_현재보유개수(kind); }

void MarkPlayTime(const std::vector<size_t>& steps) {
  for (const size_t step : steps) Game().Of<PlayTimeRewards>().접속보상수령목록[step] = true;
}

// Experience comes first, so that its levels don't count for the next step.
void FinishAdventureStep(const _Reword_Item& exp) {
  MissionAdventure& adventure = Game().Of<MissionAdventure>();
  GameManager::Get_Reword({exp});
  adventure.MissionAdvanture_CurrentCount = {};
  ++adventure.현재단계;
}

std::vector<_Reword_Item> PlayTimeGoods(const std::vector<size_t>& steps) {
  std::vector<_Reword_Item> goods;
  for (const size_t step : steps) {
    const auto& row = Game().Of<PlayTimeRewards>().접속보상차트데이터.at(step);
    goods.push_back({row.보상타입, row.보상수량});
  }
  return goods;
}

const AfterLoad kCountsSeconds([] { Every(1, [] { CountForEventMissions(EventMissionKind::접속시간달성하기); }); });

const BeforeSaveBatch kCountsMinutes([](bool isAutoSave) {
  int& minutes = Game().Of<PlayTimeRewards>().접속누적시간;
  if (isAutoSave) minutes = AddClamped(minutes, kAutoSaveMinutes);
});

const OnDeed kCountsTheTimeAway([](Deed deed, int minutes) {
  int& counted = Game().Of<PlayTimeRewards>().접속누적시간;
  if (deed == Deed::WasAway) counted = AddClamped(counted, minutes);
});

bool PlayTimeGoesOn() { return Game().Of<Dates>().Of(Dated::SecondSeason).end.has_value(); }
const OnSeasonEnd kPlayTimePays([](std::vector<_Reword_Item>& due) {
  if (PlayTimeGoesOn()) return;
  const std::vector<size_t> steps = DuePlayTimeSteps();
  std::ranges::copy(PlayTimeGoods(steps), std::back_inserter(due));
  MarkPlayTime(steps);
});
const OnNewSeason kPlayTimeEnds([] {
  if (!PlayTimeGoesOn()) ResetColumns("Event_Access_3", {"AccessTime", "AccessReceive", "AccessPurchase"});
});

// What is kept of the baskets may be spent in the new season.
const OnSeasonEnd kMissionsPay([](std::vector<_Reword_Item>& due) {
  if (ClearAdventureMissions() < kMissionsForAStep) return;
  const auto [goods, gold, exp] = AdventureRewards(*Game().Of<MissionAdventure>().현재단계);
  due.insert(due.end(), {goods, gold});
  FinishAdventureStep(exp);
});
const OnNewSeason kMissionsBeginAnew([] {
  MissionAdventure& adventure = Game().Of<MissionAdventure>();
  adventure.MissionAdvanture_CurrentCount = {};
  adventure.현재단계 = 0;
  Game().Of<EventMissions>().CanFinalRewardExchange = false;
});

const DotRule kDots[]{
    {"Event_Mission_Info", [] { return std::ranges::any_of(std::array<size_t, 5>{0, 1, 2, 3, 4}, EventMissionWaits); }},
    {"Event_MissionAdventure_Info", [] { return ClearAdventureMissions() >= kMissionsForAStep; }},
    {"EventAccess_Info", [] { return !DuePlayTimeSteps().empty(); }},
};

}  // namespace

// --- The five daily missions ---

std::span<const Event_Mission_Data> Get_Event_Mission_Datas() { return kDaily; }

bool EventMissionWaits(size_t mission) {
  const EventMissions& day = Game().Of<EventMissions>();
  return Now() <= day.MissionsResetTime && !day.ClearedEventMissions.at(mission) &&
         day.ClearedEventMissionsCount[mission] >= kDaily[mission].maxCount;
}

bool ClaimEventMission(size_t mission) {
  EventMissions& day = Game().Of<EventMissions>();
  day.ResetEventMissions();
  bool& claimed = day.ClearedEventMissions.at(mission);
  const _Reword_Item& reward = kDaily[mission].reward;
  return PaidAction{
      .conditions = {{!claimed, InfoType::이미보상획득}, {EventMissionWaits(mission), InfoType::보상획득불가능}},
      .log = {Game().Of<Store>().EventLogName,
              {{"획득재화", EnumName(reward.reword)}, {"획득수량", reward.Count.str()}, {"완료", mission}}},
      .change = [&] { claimed = true; },
      .gain = {reward, {Reword::이벤트특수재화, kBasketsAMission}},
  }
      .Run();
}

const BasketReward finalRewardInfo{.baskets = 180, .reward = {Reword::커버스톤, 2'500'000}, .once = true};
const BasketReward repeatRewardInfo{.baskets = 15, .reward = {Reword::이벤트코인, 1000}, .once = false};

bool BasketReward::IsTaken() const { return once && Game().Of<EventMissions>().CanFinalRewardExchange; }

bool BasketReward::Take() const {
  return PaidAction{
      .conditions = {{!IsTaken(), InfoType::이미보상획득}},
      .price = {{Reword::이벤트특수재화, baskets}},
      .log = {Game().Of<Store>().EventLogName,
              {{"낙엽바구니", ClampTo<int>(Held(Reword::이벤트특수재화))},
               {EnumName(reward.reword), ClampTo<int64_t>(Held(reward.reword))}}},
      .change = [&] { Game().Of<EventMissions>().CanFinalRewardExchange |= once; },
      .gain = {reward},
  }
      .Run();
}

// --- The mission adventure ---

std::vector<AdventureMission> AdventureMissions() {
  const MissionAdventure& adventure = Game().Of<MissionAdventure>();
  const auto step = static_cast<size_t>(*adventure.현재단계);
  if (step >= adventure.미션어드벤처_데이터차트리스트.size()) return {};
  const auto& row = adventure.미션어드벤처_데이터차트리스트[step];
  std::vector<AdventureMission> missions;
  const auto add = [&](EventMissionKind type, int target) {
    const int unit = type == EventMissionKind::접속시간달성하기 ? 60 : 1;
    missions.push_back({type, adventure.MissionAdvanture_CurrentCount.at(missions.size()) / unit, target / unit});
  };
  for (size_t slot = 0; slot < row.Mission.size(); ++slot) add(row.Mission[slot], row.Mission_Count[slot]);
  for (const int minutes : kAdventureMinutes) add(EventMissionKind::접속시간달성하기, minutes * 60);
  return missions;
}

int ClearAdventureMissions() {
  return static_cast<int>(std::ranges::count_if(AdventureMissions(), &AdventureMission::IsClear));
}

std::array<_Reword_Item, 3> AdventureRewards(size_t step) {
  const auto& row = Game().Of<MissionAdventure>().미션어드벤처_데이터차트리스트.at(step);
  return {{{Publiclibrary::PostNameToReword(row.reward), row.reward_Count},
           {Reword::골드, row.gold_Count},
           {Reword::EXP, row.exp_Count}}};
}

bool ClaimAdventureStep() {
  if (ClearAdventureMissions() < kMissionsForAStep) {
    return Publiclibrary::NoticePoPUP_Global(InfoType::보상획득불가능), false;
  }
  MissionAdventure& adventure = Game().Of<MissionAdventure>();
  const auto [goods, gold, exp] = AdventureRewards(*adventure.현재단계);
  return PaidAction{
      .log = {"미션어드벤처",
              {{"단계", *adventure.현재단계},
               {"타입1", EnumName(goods.reword)},
               {"보상1", goods.Count.str()},
               {"보유량1", Held(goods.reword).str()},
               {"타입2", EnumName(gold.reword)},
               {"보상2", gold.Count.str()},
               {"보유량2", Held(gold.reword).str()}}},
      .change = [&] { FinishAdventureStep(exp); },
      .gain = {goods, gold},
      .tell = [&] { TellReward(std::array{goods, gold, exp}); },
  }
      .Run();
}

// --- Play time ---

size_t ReachedPlayTimeSteps() {
  const PlayTimeRewards& time = Game().Of<PlayTimeRewards>();
  return std::min<size_t>(std::max(time.접속누적시간, 0) / kMinutesAStep + 1, time.접속보상차트데이터.size());
}

std::vector<size_t> DuePlayTimeSteps() {
  const PlayTimeRewards& time = Game().Of<PlayTimeRewards>();
  std::vector<size_t> due;
  for (size_t step = 0; step < std::min(ReachedPlayTimeSteps(), time.접속보상수령목록.size()); ++step) {
    if (!time.접속보상수령목록[step] && (!time.접속보상차트데이터[step].유료보상 || time.접속상품구매))
      due.push_back(step);
  }
  return due;
}

bool ClaimPlayTime() {
  PlayTimeRewards& time = Game().Of<PlayTimeRewards>();
  const std::vector<size_t> due = DuePlayTimeSteps();
  if (due.empty()) return Publiclibrary::NoticePoPUP_Global(InfoType::조건부족), false;
  const std::vector<_Reword_Item> goods = PlayTimeGoods(due);
  return PaidAction{
      .log = {"접속이벤트",
              {{"시간", time.접속누적시간},
               {"달성수", std::ranges::count(time.접속보상수령목록, true)},
               {"첫보상타입", EnumName(goods[0].reword)},
               {"첫보상수량", goods[0].Count.str()},
               {"보유수량", Held(goods[0].reword).str()}}},
      .change = [&] { MarkPlayTime(due); },
      .gain = goods,
      .tell = [&] { TellReward(goods); },
  }
      .Run();
}
