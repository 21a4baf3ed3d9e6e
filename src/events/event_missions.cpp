#include "events/event_missions.h"

#include "battle/stage/offline_reward.h"
#include "engine/base/numbers.h"
#include "events/mission_adventure.h"
#include "server/game_clock.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "store/store.h"

namespace {

using enum EventMissionKind;

constexpr struct {
  EventMissionKind mission;
  CountedDeed by;
} kCounted[]{
    {황금동굴, Deed::GoldCaveFinished},
    {수련장, Once(Deed::TrainingFinished)},
    {수련장, Deed::TrainingSwept},
    {몬스터처치, Deed::MonsterKilled},
    {몬스터처치, {Deed::WasAway, kKillsAMinute}},
    {아르카나뽑기, Deed::ArcanaDrawn},
    {무기강화, Deed::WeaponStrengthened},
    {도전동굴, Deed::CaveFloorCleared},
    {용병훈련소, Deed::SchoolFloorCleared},
    {어둠의제단, Deed::AltarFloorCleared},
    {방어구강화, Deed::ArmourStrengthened},
    {스테이지, Deed::BossDefeated},
    {광산입구, Deed::MineFloorCleared},
    {하늘섬, Deed::SkyIslandFloorCleared},
    {정령의숲스테미나, Deed::ForestStaminaSpent},
    {알수없는자, Once(Deed::UnknownManDefeated)},
    {보석뽑기, Deed::GemsDrawn},
    {잊혀진성소, Deed::SanctuaryFinished},
    {암시장능력치구매, Deed::BlackMarketBought},
    {한계돌파, Deed::AbilityLimitBroken},
    {용병의뢰수령, Deed::MercenaryRequestPaid},
    {미션모두받기, Deed::MissionsClaimed},
    {아티펙트강화, Deed::GlyphsStrengthened},
    {일일상점아이템구매, Deed::GoldBoxTaken},
    {일일상점아이템구매, Deed::DailyGiftTaken},
    {신비한알품목갱신, Deed::EggsRedrawn},
    {신비한알상점상품구입, Deed::EggsBought},
    {검술배우기, Deed::TechniqueLearned},
    {PVE참여, Deed::DuelBegun},
    {레벨업하기, Once(Deed::LevelReached)},
    {이벤트교환소아이템구매, Deed::EventGoodsBought},
    {미니게임룰렛뽑기진행, Deed::RouletteSpun},
    {마일리지상점아이템구매, Deed::MileageSpent},
    {수집제물강화하기, Deed::OfferingsRaised},
    {몬스터컬렉션수령하기, Deed::CollectionsClaimed},
    {모험가전직하기, Deed::JobChanged},
    {무기각성강화하기, Deed::WeaponAwakened},
    {동행의용병강화하기, Deed::MercenaryStrengthened},
    {동행의펫강화하기, Deed::PetStrengthened},
};

const OnDeed kCounts([](Deed deed, int number) { CountBy(kCounted, deed, number, CountForEventMissions); });

}  // namespace

void EventMissions::ResetEventMissions() {
  if (Now() <= MissionsResetTime) return;
  // A kill may bring this about, so it waits for no answer.
  Publiclibrary::Queue_Log(Game().Of<Store>().EventLogName, {{"미션초기화", Now().ToText()}});
  ClearedEventMissions = {};
  for (engine::Property<int>& count : ClearedEventMissionsCount) count = 0;
  MissionsResetTime = NextMidnight();
}

void CountForEventMissions(EventMissionKind kind, int count) {
  constexpr std::array kDaily = {황금동굴, 몬스터처치, 알수없는자, 수련장, 스테이지};
  Game().Of<MissionAdventure>().미션_어드벤처_카운팅(kind, count);
  const auto daily = std::ranges::find(kDaily, kind);
  if (daily == kDaily.end()) return;
  EventMissions& missions = Game().Of<EventMissions>();
  missions.ResetEventMissions();
  engine::Property<int>& counted = missions.ClearedEventMissionsCount[static_cast<size_t>(daily - kDaily.begin())];
  counted = engine::AddClamped(*counted, count);
}
