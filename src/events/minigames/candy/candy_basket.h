#pragma once
#include "server/tables/codec.h"

// The candy basket: eight items, of which the player claims three a day.
struct CandyBasket {
  enum class CandyBasket_RewardType {
    스피넬,
    커버스톤,
    영혼석,
    바친제물,
    유물잔해,
    용병의징표,
    찢어진비급서,
    각성촉진제
  };

  struct CandyBasket_Item {
    CandyBasket_RewardType ItemType{};
    int Score = 0;
    STORED_MEMBERS(CandyBasket_Item, ItemType, Score)
  };

  static constexpr int CandyBasket_Items_MaxCount = 8;
  static std::array<CandyBasket_Item, CandyBasket_Items_MaxCount> CandyBasket_Random_Items();

  std::array<CandyBasket_Item, CandyBasket_Items_MaxCount> CandyBasket_Items;
  int CandyBasket_RankingScore = 0;
  engine::ServerTime CandyBasket_InitTime;  // when a claimed basket is renewed
  bool CandyBasket_Initialization = false;  // it was claimed
  int CandyBasket_DrawCount = 0;
  int CandyBasket_InitVersion = 0;
};
