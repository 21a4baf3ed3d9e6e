#pragma once
#include "modes/hub/hub_tile.h"

struct RankEntry;
struct RankRow;

// The arena: a ticket finds an opponent, a stake begins the duel, and the share of the damage brings points.

extern const HubTile kArena;
extern const Allowance kArenaTickets;
constexpr const char* kArenaRanking = "arena";
constexpr int kArenaStake = 15;

bool 대전찾기();  // spends a ticket
// Finds the opponent among these ranking rows and puts him into the record. Where there is none, or his rows can't be
// read, he is generated.
void Get_UserData(const std::vector<RankEntry>& pool, std::function<void()> found);
bool 대전하기();

struct DuelResult {
  BigInteger MyDamage, EnemyDamage;
  int SumScore = 0;
  enum class Posted { Now, Later, TooLate } posted = Posted::Now;  // too late for the week that has ended

  bool Won() const { return MyDamage > EnemyDamage; }
  int GetScore() const;
};
// With the end of the week in which it began: the machine may have slept since.
DuelResult FinishDuel(const BigInteger& my_damage, const BigInteger& enemy_damage, engine::ServerTime week_ends);
void OpenDuelResult(const DuelResult& result);

void ShowArenaTier(RankRow& row, const RankEntry& entry);  // in the row of a ranking
