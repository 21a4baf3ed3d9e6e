#pragma once
#include "events/event_packages.h"
#include "goods/paid_action.h"

// clang-format off
enum class Event_Kinds {
  펫특수능력초기화권, 전직티켓, 용병초월티켓, 빛나는제련석, 신비한알, 각성촉진제, 유물잔해, 찢어진비급서, 용병의징표, 스피넬뭉치,
  커버스톤, 영혼석교환, 바친제물교환, 어빌리티석, 수련장입장권, 황금동굴열쇠, 메리트권, 디메리트권, 홀리몰리티켓, 비급각성초기화권,
  암시장이용권, 이벤트재화, 에테르, 운명포인트, 지혜의책, 시험의탑메달, 재설정권,
};
// clang-format on

// What the season's exchange sells. The one without a counter is paid with dice, and has neither cap nor sale.
struct EventItem {
  Event_Kinds Kind_Type;
  Reword goods;
  int per_unit;
  int Price;  // before the sale
  engine::Property<int> Event_ExChange::* counter;
  bool drawn = true;  // the random draw can give it

  static std::span<const EventItem> All();  // in the shop's order
  static const EventItem& Of(Event_Kinds kind);

  _Reword_Item Units(int count) const { return {goods, BigInteger(per_unit) * count}; }
  _Reword_Item Cost(int count) const;
  Reword Currency() const { return counter ? Reword::이벤트재화 : Reword::이벤트주사위; }
  int MaxCount() const;  // a season
  int Bought() const;
  bool Is_Max() const { return Bought() >= MaxCount(); }
  int Most() const;  // that he may buy and can pay now
  PaidAction Buy(int count) const;
};

int SalePrice(int price);
constexpr int kNicknamePrice = 10000, kNicknamesASeason = 1;

// A random-draw coin wins one unit of an item that is below its cap.
std::vector<const EventItem*> DrawableItems();
const EventItem* 랜덤뽑기();  // none where it was refused
constexpr int kRandomCoinPrice = 10000;
PaidAction BuyRandomCoin();

// The New Year's offers, for event goods.
enum class NewYearType { 스피넬교환, 닉네임변경권, 복주머니_기본, 복주머니_특, 특수능력초기화권 };
struct NewYearItem {
  NewYearType newYearType;
  int Price;
  _Reword_Item goods;
  std::optional<size_t> box;  // a bag is one draw from this spring box

  static std::span<const NewYearItem> All();
  // Gives what was won. The nickname is not bought here: its popup takes the price.
  std::optional<_Reword_Item> Buy() const;
};
