#include "events/exchange/exchange.h"

#include "engine/base/enum_name.h"
#include "engine/base/random.h"
#include "events/draws/coin_draws.h"
#include "events/event.h"
#include "goods/can_pay.h"
#include "goods/goods_kinds.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "shell/red_dot.h"
#include "shell/texts_of.h"
#include "store/store.h"

using namespace engine;

namespace {

using K = Event_Kinds;
using Sold = Event_ExChange;
using enum Reword;
constexpr bool kNeverDrawn = false;

// Kind, goods, amount of a unit, price, counter.
constexpr EventItem kItems[]{
    {K::스피넬뭉치, 스피넬, 70000, 2000, &Sold::Event_ExChange_Spinel},
    {K::커버스톤, 커버스톤, 65000, 2000, &Sold::Event_ExChange_Coverstone},
    {K::영혼석교환, 영혼석, 80000, 2000, &Sold::Event_ExChange_SoulStone},
    {K::유물잔해, 유물잔해, 2000, 2000, &Sold::Event_ExChange_Powder},
    {K::찢어진비급서, 찢어진비급서, 3500, 2000, &Sold::Event_ExChange_SwordPaper},
    {K::용병의징표, 용병의징표, 1500, 2000, &Sold::Event_ExChange_SoldierMark},
    {K::바친제물교환, 바친제물, 100, 2000, &Sold::Event_ExChange_Offering},
    {K::어빌리티석, 어빌리티석, 2000, 2500, &Sold::Event_ExChange_AbilityStone},
    {K::에테르, 에테르, 5500, 2500, &Sold::Event_ExChange_Ether},
    {K::홀리몰리티켓, 홀리몰리뽑기티켓, 11, 3000, &Sold::Event_ExChange_HolyMoly},
    {K::운명포인트, 운명포인트, 30, 3000, &Sold::Event_ExChange_DestinyPoint},
    {K::지혜의책, 지혜의책, 2000, 3000, &Sold::Event_ExChange_WisdomBook, kNeverDrawn},
    {K::시험의탑메달, 시험의탑메달, 1500, 3000, &Sold::Event_ExChange_TestTower_Medal, kNeverDrawn},
    {K::각성촉진제, 각성촉진제, 200, 4000, &Sold::Event_ExChange_Accelerant},
    {K::신비한알, 신비한알, 100, 6000, &Sold::Event_ExChange_MysteriousEgg},
    {K::황금동굴열쇠, 황금열쇠, 1, 2500, &Sold::Event_ExChange_GoldTicket},
    {K::수련장입장권, 수련장이용권, 1, 5500, &Sold::Event_ExChange_TrainingTicket},
    {K::재설정권, 재설정권, 1, 1000, &Sold::Event_ExChange_RollTicket, kNeverDrawn},
    {K::메리트권, 메리트권, 1, 1500, &Sold::Event_ExChange_Merit},
    {K::디메리트권, 디메리트권, 1, 1500, &Sold::Event_ExChange_DeMerit},
    {K::비급각성초기화권, 각성비급초기화권, 1, 2500, &Sold::Event_ExChange_SwordChangeTicket},
    {K::전직티켓, 전직티켓, 1, 4000, &Sold::Event_ExChange_JobSkillInit},
    {K::펫특수능력초기화권, 펫초기화권, 1, 6000, &Sold::Event_ExChange_PetSkillInit},
    {K::용병초월티켓, 용병초월티켓, 1, 13000, &Sold::Event_ExChange_SoldierExTicket},
    {K::암시장이용권, 암시장이용권, 3, 15000, &Sold::Event_ExChange_BlackMarketTicket},
    {K::빛나는제련석, 빛나는제련석, 1, 20000, &Sold::Event_ExChange_ShiningStone},
    {K::이벤트재화, 이벤트재화, 25, 50, nullptr, kNeverDrawn},
};

// The shop's order is that of what most players want, so it calls for the first thing that is left.
const DotRule kDot("Event_Exchange_Info", [] {
  const auto next = std::ranges::find_if_not(kItems, &EventItem::Is_Max);
  return next != std::end(kItems) && next->counter && next->Most() > 0;
});

const NewYearItem kNewYearItems[]{
    {.newYearType = NewYearType::스피넬교환, .Price = 10, .goods = {스피넬, 200}},
    {.newYearType = NewYearType::복주머니_기본, .Price = 250, .box = 0},
    {.newYearType = NewYearType::복주머니_특, .Price = 1000, .box = 4},
    {.newYearType = NewYearType::특수능력초기화권, .Price = 12000, .goods = {펫초기화권, 1}},
    {.newYearType = NewYearType::닉네임변경권, .Price = 20000, .goods = {닉네임변경권, 1}},
};

}  // namespace

int SalePrice(int price) { return price - price * Game().Of<Event>().SalePercent() / 100; }

std::span<const EventItem> EventItem::All() { return kItems; }
const EventItem& EventItem::Of(Event_Kinds kind) { return *std::ranges::find(kItems, kind, &EventItem::Kind_Type); }

_Reword_Item EventItem::Cost(int count) const {
  return {Currency(), BigInteger(counter ? SalePrice(Price) : Price) * count};
}

int EventItem::MaxCount() const {
  if (!counter) return std::numeric_limits<int>::max();
  return Price <= 3000 ? 5 : Price <= 6000 ? 3 : 1;
}

int EventItem::Bought() const { return counter ? std::max(*(Game().Of<Event>().*counter), 0) : 0; }

int EventItem::Most() const { return std::max(std::min(MaxCount() - Bought(), PayableTimes(Cost(1))), 0); }

PaidAction EventItem::Buy(int count) const {
  return {
      .conditions = {{!Is_Max() && count <= MaxCount() - Bought(), InfoType::구매불가능},
                     {count > 0, InfoType::재화부족}},
      .price = {Cost(count)},
      .log = {Game().Of<Store>().EventLogName,
              {{"교환횟수", count},
               {counter ? "구입전이벤트재화" : "이벤트주사위", HeldCount(Currency())},
               {"교환품목", EnumName(Kind_Type)}}},
      .change =
          [this, count] {
            if (counter) Game().Of<Event>().*counter += count;
            Tell(Deed::EventGoodsBought, count);
          },
      .gain = {Units(count)},
      .tell = [] { Publiclibrary::NoticePoPUP(TextsOf{"이벤트교환소"}("교환성공")); },
  };
}

std::vector<const EventItem*> DrawableItems() {
  std::vector<const EventItem*> items;
  for (const EventItem& item : kItems) {
    if (item.drawn && !item.Is_Max()) items.push_back(&item);
  }
  return items;
}

const EventItem* 랜덤뽑기() {
  std::vector<const EventItem*> items = DrawableItems();
  if (items.empty()) {
    Publiclibrary::NoticePoPUP_Global_To_Direct("모든 품목이 꽉찼습니다.", "All items fully occupied");
    return nullptr;
  }
  const EventItem* won = Chance("event exchange").Pick(items);
  const PaidAction draw{
      .price = {{이벤트랜덤뽑기, 1}},
      .log = {Game().Of<Store>().EventLogName,
              {{"구입타입", "랜덤코인"},
               {"구입전개수", HeldCount(이벤트랜덤뽑기)},
               {"당첨품목", EnumName(won->Kind_Type)}}},
      .change = [&] { ++(Game().Of<Event>().*won->counter); },
      .gain = {won->Units(1)},
  };
  return draw.Run() ? won : nullptr;
}

PaidAction BuyRandomCoin() {
  return {
      .price = {{이벤트코인, kRandomCoinPrice}},
      .log = {Game().Of<Store>().EventLogName,
              {{"zu코인", HeldCount(이벤트코인)}, {"랜덤코인", HeldCount(이벤트랜덤뽑기)}}},
      .gain = {{이벤트랜덤뽑기, 1}},
  };
}

std::span<const NewYearItem> NewYearItem::All() { return kNewYearItems; }

std::optional<_Reword_Item> NewYearItem::Buy() const {
  const _Reword_Item won = box ? SpringBoxes()[*box].Roll().goods : goods;
  const PaidAction exchange{
      .conditions = {{newYearType != NewYearType::닉네임변경권, InfoType::구매불가능}},
      .price = {{이벤트재화, Price}},
      .log = {"설날이벤트", {{"떡국사용", Price}}},
      .gain = {won},
  };
  return exchange.Run() ? std::optional(won) : std::nullopt;
}
