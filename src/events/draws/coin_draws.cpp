#include "events/draws/coin_draws.h"

#include "engine/base/enum_name.h"
#include "engine/base/numbers.h"
#include "events/event.h"
#include "goods/paid_action.h"
#include "growth/weapon/weapon.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "store/store.h"

using namespace engine;
using enum Reword;

namespace {

std::vector<EventPrize> FixedCells() {
  constexpr int kLeastTier = 45;  // its cover stones are a share of what the hero's weapon costs, from this tier on
  const Weapon& weapon = Game().Of<Weapon>();
  const int64_t stones = weapon.weaponinfo_list.at(std::max(*weapon.Weapon_Type, kLeastTier)).pay_coverstone;
  // clang-format off
  return {
      {{스피넬, 10000}, 6}, {{스피넬, 15000}, 3}, {{스피넬, 25000}, 1.1}, {{스피넬, 150000}, 0.1},
      {{커버스톤, Truncate<int>(static_cast<float>(stones) * 1.5f / 100)}, 6},
      {{커버스톤, stones * 3 / 100}, 3}, {{커버스톤, stones * 5 / 100}, 1.1},
      {{영혼석, 17500}, 6}, {{영혼석, 25000}, 3}, {{영혼석, 40000}, 1.1},
      {{유물잔해, 500}, 6}, {{유물잔해, 650}, 3}, {{유물잔해, 1250}, 1.1},
      {{찢어진비급서, 1500}, 6}, {{찢어진비급서, 2000}, 3}, {{찢어진비급서, 3500}, 1.1},
      {{용병의징표, 300}, 6}, {{용병의징표, 450}, 3}, {{용병의징표, 700}, 1.1},
      {{이벤트재화, 500}, 6}, {{이벤트재화, 750}, 3}, {{이벤트재화, 1250}, 1.1},
      {{바친제물, 7}, 6}, {{바친제물, 10}, 3}, {{바친제물, 15}, 1},
      {{홀리몰리뽑기티켓, 6}, 3}, {{홀리몰리뽑기티켓, 10}, 2}, {{홀리몰리뽑기티켓, 60}, 0.1},
      {{가공된크리스탈, 7}, 4}, {{가공된크리스탈, 10}, 3.05},
      {{디메리트권, 1}, 1.65},
      {{메리트권, 1}, 1.65},
      {{잔해가공품, 5}, 1.25}, {{잔해가공품, 6}, 1.25}, {{잔해가공품, 7}, 1.25},
  };
  // clang-format on
}

// The price, then each prize with its chance in percent.
const SpringBox kBoxes[]{
    {250, {{{{스피넬, 3500}, 40}, {{커버스톤, 4000}, 40}, {{이벤트재화, 1000}, 10}, {{어빌리티석, 500}, 10}}}},
    {350, {{{{스피넬, 4850}, 40.45}, {{영혼석, 8000}, 35.45}, {{유물잔해, 600}, 20}, {{용병의징표, 1250}, 4.1}}}},
    {500, {{{{바친제물, 4}, 60}, {{디메리트권, 1}, 18}, {{메리트권, 1}, 18}, {{재설정권, 3}, 4}}}},
    {750, {{{{크리스탈, 10500}, 64.5}, {{영혼석, 17500}, 34}, {{가공된크리스탈, 20}, 1.1}, {{황금열쇠, 4}, 0.4}}}},
    {1000,
     {{{{찢어진비급서, 1200}, 51.8},
       {{홀리몰리뽑기티켓, 4}, 40},
       {{각성촉진제, 120}, 8.08},
       {{수련장이용권, 3}, 0.12}}}},
};

}  // namespace

std::vector<EventPrize> RouletteCells(Roulette wheel) {
  if (wheel == Roulette::Fixed) return FixedCells();
  std::vector<EventPrize> cells;
  for (const 보상::룰렛정보& row : Game().Of<Event>().룰렛보상리스트) {
    cells.push_back({{Publiclibrary::PostNameToReword(row.rewardname), std::max(row.count, 0)}, row.rate});
  }
  return cells;
}

std::optional<size_t> RouletteStart(Roulette wheel) {
  const std::vector<EventPrize> cells = RouletteCells(wheel);
  if (cells.empty()) return Publiclibrary::NoticePoPUP_Global(InfoType::사용불가), std::nullopt;
  const size_t won = RollPrize(cells);
  const _Reword_Item& prize = cells[won].goods;
  Json log;
  if (wheel == Roulette::Fixed) log["구매전이벤트코인"] = *Game().Of<Event>().Event_Coin_Count;
  log["획득아이템"] = EnumName(prize.reword);
  log["획득수량"] = prize.Count.str();
  const PaidAction spin{
      .conditions = {{wheel == Roulette::Chart || !Store::Is_End_Event(), InfoType::이벤트기간종료}},
      .price = {{이벤트코인, kSpinPrice}},
      .log = {Game().Of<Store>().EventLogName, log},
      .change = [] { Tell(Deed::RouletteSpun); },
      .gain = {prize},
  };
  return spin.Run() ? std::optional(won) : std::nullopt;
}

std::span<const SpringBox> SpringBoxes() { return kBoxes; }

const EventPrize* SpringBox_Draw(size_t box) {
  const int price = kBoxes[box].Price;
  const EventPrize& won = kBoxes[box].Roll();
  const PaidAction draw{
      .price = {{이벤트코인, price}},
      .log = {Game().Of<Store>().EventLogName,
              {{"봄맞이상자뽑기", "O"},
               {"zu코인", *Game().Of<Event>().Event_Coin_Count},
               {"인덱스", box},
               {"가격", price}}},
      .gain = {won.goods},
  };
  return draw.Run() ? &won : nullptr;
}
