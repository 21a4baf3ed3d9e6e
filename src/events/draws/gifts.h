#pragma once
#include "events/event.h"
#include "events/season/prizes.h"
#include "server/dates.h"

// Four gifts are drawn, as often as the player pays a rising price; once a day he takes those that lie before him.
struct GiftDraw {
  static constexpr size_t kGifts = 4, kGrades = 8;
  static constexpr std::array<double, kGrades> kGradeRates{1, 2, 4, 8, 10, 15, 25, 35};

  const char* popup;
  Dated season;
  Reword currency;
  int BasePrice;
  GiftDrawState Event::* state;
  std::vector<EventPrize> (*prizes_of)(size_t grade);  // from 0
  const char* log_mark;
  bool pays_for_matches = false;

  GiftDrawState& Day() const;
  int Price() const;
  bool Waits() const;          // there are gifts to take
  void GiftDrawReset() const;  // begins a new day once it is due
  bool Draw() const;
  bool GetGift() const;
  const std::string& LogName() const;
};
extern const GiftDraw kSantasGift, kJuneGift;

_Reword_Item GoodsOf(const GiftDrawState::Gift& gift);
// The event goods that gifts of one kind bring besides: the more of them and the rarer all, the more.
int 추가보상확인(std::span<const GiftDrawState::Gift> gifts);
