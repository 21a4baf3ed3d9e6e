#pragma once
#include "events/minigames/cookie/cookie_house.h"
#include "events/minigames/game_rankings.h"
#include "player/techniques.h"

extern const Attraction kCookieHouse;
extern const GameRanking kCookieRanking;

// --- The run ---

Property_Type CookieElementOfTheDay();  // on a day of `모두` the goblin stands in the house's place
Property_Type HerosElement();
int 속성검술증감값_Calc();  // the percent that each hit gains
bool EnterCookieHouse();
// The damage that a score of the ranking stands for, to its first 13 digits.
BigInteger DamageOfCookieScore(int64_t score);

// --- The buffs ---

using CookieBuff = CookieHouse::CookieHouseBreaking_Buff_Type;
enum class CookieHouseBreaking_Buff_Rate { None, D, C, B, A, S, SS };
using CookieGrade = CookieHouseBreaking_Buff_Rate;

struct CookieGradeRow {
  CookieGrade grade;
  double odds;  // in percent
  float bound;  // its highest value, in percent of the kind's
};
constexpr CookieGradeRow kCookieGrades[]{{CookieGrade::D, 27, 30}, {CookieGrade::C, 23, 50}, {CookieGrade::B, 20, 70},
                                         {CookieGrade::A, 15, 85}, {CookieGrade::S, 10, 95}, {CookieGrade::SS, 5, 100}};

struct CookieBuffRow {
  struct Condition {
    CookieBuff kind;
    int count;
  };
  CookieBuff kind;
  float min, max;
  std::array<Condition, 2> synergy;  // the slots that it needs, all of grade SS or all of S at least
  float Rate_SS, Rate_S;
};
std::span<const CookieBuffRow> CookieBuffs();  // by kind

CookieGrade Event_CookieHouseBreaking_BuffValue_To_BuffRate(CookieBuff kind, float value);
// Both are 0 once the season is over.
float Event_CookieHouseBreaking_Buffs_Calc(CookieBuff kind);
float Event_CookieHouseBreaking_SynergyBuff_Calc(CookieBuff kind);

constexpr int kCookieSlots = 6;
constexpr int 재설정가격 = 150;  // dice
bool RerollCookieBuffs(const std::array<bool, kCookieSlots>& locked);
