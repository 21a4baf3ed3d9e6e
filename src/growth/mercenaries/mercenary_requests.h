#pragma once
#include "goods/reword.h"
#include "growth/mercenaries/mercenary_state.h"

// The request board: seven requests are always in play, on offer or under way. Requests are named by their chart rows.

constexpr int kRequestsFromLevel = 2'000;  // of the hero

using SoldierRequestRow = MercenaryState::Solider_Request_struct;
using SoldierParty = std::array<SoldierType, 3>;  // `없음` in an empty place

std::array<int, 3> DemandOf(const SoldierRequestRow& request);  // of 힘, 지능 and 정신력
std::array<int, 3> AttributesOf(const SoldierParty& party);     // the same
_Reword_Item RewardOf(const SoldierRequestRow& request);
int TicketsOf(const SoldierRequestRow& request);  // for processing spinel

bool 용병의뢰중인상태체크(SoldierType soldier);
bool IsFreeForRequests(SoldierType soldier);  // owned, and not on one
bool 용병의뢰조건확인(const SoldierRequestRow& request, const SoldierParty& party);
// The first free mercenaries in the list who meet the demand: of each three one alone, then two, then all.
std::optional<SoldierParty> 자동선택함수(const SoldierRequestRow& request);

// Each checks, tells why not, saves, and says whether it was done.
bool 의뢰하기함수(int index, const SoldierParty& party);
bool 보상수령함수(int index);
bool 최종취소함수(int index);
bool 의뢰서초기화_Func();
