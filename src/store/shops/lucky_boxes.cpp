#include "store/shops/lucky_boxes.h"

#include "engine/base/random.h"
#include "goods/paid_action.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "store/store.h"

using engine::EnumName;

std::span<const LuckyBox> LuckyBox::All() {
  using enum HolyMoly_Item_Enum;
  using enum Reword;
  // Box, tickets, powder, and its prizes: goods, amount, chance.
  static const std::vector<LuckyBox> kBoxes{
      {초급상자,
       5,
       0,
       {{스피넬, 9000, 25}, {커버스톤, 4000, 30}, {영혼석, 5000, 15}, {바친제물, 15, 15}, {잔해가공품, 5, 15}}},
      {중급상자,
       10,
       0,
       {{유물잔해, 1400, 40}, {찢어진비급서, 2000, 40}, {어빌리티석, 600, 10}, {용병의징표, 500, 7}, {황금열쇠, 1, 3}}},
      {고급상자,
       15,
       0,
       {{용병의징표, 700, 20},
        {스피넬, 45000, 15},
        {찢어진비급서, 3500, 30},
        {영혼석, 50000, 25},
        {가공된크리스탈, 15, 10}}},
      {최고급상자,
       15,
       0,
       {{디메리트권, 1, 35}, {메리트권, 1, 35}, {각성촉진제, 100, 15}, {각성촉진제, 200, 10}, {바친제물, 60, 5}}},
      {스피넬대박상자,
       15,
       0,
       {{스피넬, 15000, 40},
        {스피넬, 21000, 25},
        {스피넬, 37500, 20},
        {스피넬, 67500, 10},
        {스피넬, 105'000, 4},
        {스피넬, 450'000, 1}},
       Deed::SpinelJackpot},
      {영혼석대박상자,
       15,
       0,
       {{영혼석, 7500, 40},
        {영혼석, 11500, 25},
        {영혼석, 19000, 20},
        {영혼석, 31500, 10},
        {영혼석, 60000, 4},
        {영혼석, 250'000, 1}},
       Deed::SoulStoneJackpot},
      {용병의징표대박상자,
       15,
       0,
       {{용병의징표, 300, 40},
        {용병의징표, 550, 30},
        {용병의징표, 900, 20},
        {용병의징표, 1500, 9},
        {용병의징표, 4000, 1}},
       Deed::MercenaryMarkJackpot},
      {어빌리티석대박상자,
       15,
       0,
       {{어빌리티석, 500, 35},
        {어빌리티석, 850, 30},
        {어빌리티석, 1200, 20},
        {어빌리티석, 1800, 9},
        {어빌리티석, 3000, 5},
        {어빌리티석, 10000, 1}},
       Deed::AbilityStoneJackpot},
      {코어상자,
       25,
       0,
       {{잔해가공품, 15, 20}, {디메리트권, 2, 30}, {메리트권, 2, 30}, {황금열쇠, 2, 12}, {무기강화권, 1, 8}}},
      {반짝이는초급상자,
       8,
       6,
       {{스피넬, 55000, 20}, {커버스톤, 62500, 20}, {영혼석, 75000, 25}, {유물잔해, 2750, 25}, {에테르, 4000, 10}}},
      {반짝이는중급상자,
       15,
       10,
       {{찢어진비급서, 8000, 30},
        {어빌리티석, 2000, 30},
        {용병의징표, 1600, 20},
        {마일리지, 4000, 15},
        {황금열쇠, 2, 5}}},
      {반짝이는고급상자,
       22,
       15,
       {{용병의징표, 2200, 30},
        {스피넬, 150'000, 30},
        {영혼석, 240'000, 25},
        {찢어진비급서, 16000, 11},
        {운명포인트, 60, 4}}},
      {반짝이는최고급상자,
       25,
       20,
       {{디메리트권, 3, 35}, {메리트권, 3, 35}, {각성촉진제, 400, 15}, {각성촉진제, 800, 10}, {바친제물, 250, 5}}},
      {반짝이는스피넬대박상자,
       22,
       15,
       {{스피넬, 80000, 40},
        {스피넬, 120'000, 25},
        {스피넬, 200'000, 20},
        {스피넬, 350'000, 10},
        {스피넬, 600'000, 4},
        {스피넬, 2'200'000, 1}}},
      {반짝이는영혼석대박상자,
       22,
       15,
       {{영혼석, 110'000, 40},
        {영혼석, 165'000, 25},
        {영혼석, 220'000, 20},
        {영혼석, 415'000, 10},
        {영혼석, 700'000, 4},
        {영혼석, 2'475'000, 1}}},
      {반짝이는용병의징표대박상자,
       22,
       15,
       {{용병의징표, 1000, 40},
        {용병의징표, 1800, 30},
        {용병의징표, 3000, 20},
        {용병의징표, 5000, 9},
        {용병의징표, 13000, 1}}},
      {반짝이는어빌리티석대박상자,
       22,
       15,
       {{어빌리티석, 1500, 35},
        {어빌리티석, 2500, 30},
        {어빌리티석, 3500, 20},
        {어빌리티석, 5500, 9},
        {어빌리티석, 8000, 5},
        {어빌리티석, 30000, 1}}},
      {반짝이는코어상자,
       30,
       25,
       {{잔해가공품, 60, 35},
        {암시장이용권, 10, 25},
        {무기강화권, 1, 20},
        {빛나는제련석, 1, 10},
        {수련장이용권, 1, 10}}},
  };
  return kBoxes;
}

const LuckyBox& LuckyBox::Of(HolyMoly_Item_Enum type) { return All()[static_cast<size_t>(type)]; }

std::vector<_Reword_Item> LuckyBox::Price() const {
  std::vector<_Reword_Item> price{{Reword::홀리몰리뽑기티켓, tickets}};
  if (IsShining()) price.push_back({Reword::홀리몰리파우더, powder});
  return price;
}

const 홀리몰리상품& LuckyBox::Rate_Result(double roll) const {
  int sum = 0;
  for (const 홀리몰리상품& prize : prizes) {
    if ((sum += prize.확률) >= roll) return prize;
  }
  return prizes.back();
}

const 홀리몰리상품* LuckyBox::뽑기() const {
  constexpr const char* kLog = "홀리몰리뽑기상점";
  const Store& store = Game().Of<Store>();
  const 홀리몰리상품& prize = Rate_Result(engine::Chance("lucky boxes").Range(0.0, 100.0));
  PaidAction draw{
      .price = Price(),
      .log = {kLog,
              {{"비용", tickets},
               {"상자이름", EnumName(type)},
               {"티켓", *store.HolyMoly_Ticket},
               {"파우더", *store.HolyMoly_Powder}}},
      .gain = {prize.Goods()},
  };
  if (!IsShining()) {
    draw.log_after = {kLog,
                      {{"상자이름", EnumName(type)}, {"획득품목", EnumName(prize.재화타입)}, {"획득개수", prize.개수}}};
  }
  if (prize.IsJackpot() && jackpot) draw.change = [this] { Tell(*jackpot); };
  return draw.Run() ? &prize : nullptr;
}
