#pragma once
#include "goods/attempts.h"
#include "goods/paid_action.h"
#include "growth/mercenaries/roster.h"
#include "shell/game_manager.h"
#include "shell/texts_of.h"

// What the player does to make his mercenaries stronger. Each tells why not, and whether it was done.

// Raised after each of them, and after those on requests and equipment: the screens show everything anew.
inline engine::Signal<> MercenariesChanged;

inline constexpr TextsOf SoldierText{LocalTableType::용병};

AttemptPress 용병연속강화(SoldierType soldier, int 연속강화횟수);
bool 용병동행(SoldierType soldier);

PaidAction 초월강화(SoldierType soldier);  // one attempt, whatever comes of it
bool 초월포인트투자(SoldierType soldier, size_t trait);
bool 초월포인트반환(SoldierType soldier);

bool 용병능력치증가(SoldierStat stat, int levels);  // as far as the points and the cap allow
bool 용병능력치_포인트반환();

constexpr int kPointsATranscendencePoint = 6;
bool 용병포인트To초월포인트_교환(int 수량);
bool 초월포인트To용병포인트_교환(int 수량);
// Whether he may stand on one side of a swap, with `other`, or nobody yet, on the other.
bool MayChooseForSwap(SoldierType soldier, SoldierType other);
bool 용병초월교환(SoldierType left, SoldierType right);

// The promotion that comes next, and what it asks for.
struct NextPromotion {
  SoldierType soldier{};
  int step = 0;
  int pieces = 0, slot_level = 0;  // so many worn pieces of grade A or better, and one slot at this level
  bool has_pieces = false, has_slot = false;
  bool all_done = false;
  std::vector<_Reword_Item> price;
};
NextPromotion 승급조건가져오기();
PaidAction 승급하기();
