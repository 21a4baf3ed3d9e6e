#pragma once
#include "modes/hub/hub_tile.h"

struct RankEntry;

// The arena: a ticket finds an opponent, a stake begins the duel, and the share of the damage brings points.

extern const HubTile kArena;
constexpr const char* kArenaRanking = "arena";
constexpr int kArenaStake = 15;

// The bands of its ranking: the last rank of each and its weekly spinel.
constexpr std::array<std::pair<int, int>, 7> kArenaBands{{{3, 1'500'000},
                                                          {25, 1'200'000},
                                                          {100, 975'000},
                                                          {250, 675'000},
                                                          {500, 375'000},
                                                          {1'000, 150'000},
                                                          {std::numeric_limits<int>::max(), 75'000}}};

bool 대전찾기();  // spends a ticket
// Finds the opponent among these ranking rows and puts him into the record. Where there is none, or his rows can't be
// read, he is generated.
void Get_UserData(const std::vector<RankEntry>& pool, std::function<void()> found);
bool 대전하기();

struct DuelResult {
  BigInteger MyDamage, EnemyDamage;
  int SumScore = 0;
  bool saved = true;

  bool Won() const { return MyDamage > EnemyDamage; }
  int GetScore() const;
};
DuelResult FinishDuel(const BigInteger& my_damage, const BigInteger& enemy_damage);
void OpenDuelResult(const DuelResult& result);
