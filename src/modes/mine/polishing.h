#pragma once
#include "modes/mine/crystal_pave.h"
#include "player/stats/stat_slot.h"

// Crystals are polished into three kinds, which raise four stones; the stones' levels together are the polishing level.

struct Stone {
  const char *name, *ability;  // keys of the table 크리스탈세공
  const char* picture;
  std::array<CrystalPave::CrystalRewardType, 2> paid_in;
  int (*percent)(int level);
  int CalculateManager::* slot;

  static std::span<const Stone> All();  // by StoneType
  engine::Property<int>& Level() const;
  bool IsAtMax() const;
  std::array<int, 2> Price() const;  // of the next level, while there is one
  bool CanPay() const;
  bool Reinforce() const;
};

int GetAllStoneLevel();
int GetPaveLevel();
std::optional<int> GetNextPaveCondition();  // the sum of levels that the next one needs

// One purchase of polished crystals: all of one kind, or each by chance.
struct Polishing {
  int count;
  std::optional<CrystalPave::CrystalRewardType> kind = {};

  int Price() const { return count * (kind ? 17'500 : 10'000); }
  std::optional<std::array<int, 3>> Run() const;  // what came of each kind
};

Json PolishingLog();  // what the player holds, for the log of a visit
