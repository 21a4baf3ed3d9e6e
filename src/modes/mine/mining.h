#pragma once
#include "goods/reword.h"
#include "modes/mine/mine_state.h"

// The mining slots: each digs two days for one kind of goods, at a level that is paid in processed crystals.

constexpr int kMineFromLevel = 2'000;  // of the hero; the mine's entrance and its gems open with it
constexpr int Maximum_Proceed_Hour = 48;

constexpr int FloorOfSlot(int slot) { return 100 * slot; }  // that opens it
Reword MineralTypeToRewardType(MineralType type);
bool MayMine(MineralType type, int level);  // processed crystals aren't dug at the two highest
int MiningPrice(int level);
_Reword_Item Get_ExpectedReward(MineralType type, int level, int hours = Maximum_Proceed_Hour);

bool IsProgressTimeout(const MineState::Mine_Mineral& slot);  // it has run to its end
int MinedHours(const MineState::Mine_Mineral& slot);          // those begun, once the first is over
_Reword_Item MinedSoFar(const MineState::Mine_Mineral& slot);

bool StartMining(int slot, MineralType type, int level);
bool MiningCompleteSave(int slot);  // also before its end, for a share
bool AllReceiveFunc();              // those that have ended
void MineHiddenMissionsUpdate();    // when the site is visited
