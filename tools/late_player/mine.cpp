#include "modes/mine/crystal_pave.h"
#include "modes/mine/gem_groups.h"
#include "modes/mine/mine_state.h"
#include "server/game_clock.h"
#include "stand/late_player.h"

namespace {

// Thirteen groups of gems are complete and all others begun. He has had the last gem too, since polishing opens only
// so.
const LateLines kMine(LateTurn::Features, [](GameManager& game) {
  MineState& mine = game.Of<MineState>();
  for (int index = 0; index < MineState::kGems; ++index) {
    if (index >= 134 && index % kGemLevels > 0) continue;
    mine.Mine_Crystal_Count_List[index] = index * 3 % 7;
    mine.Mine_Crystal_Complete_List[index] = true;
  }
  mine.Mine_Crystal_Complete_List.back() = true;

  const auto dig = [&](int index, MineralType type, int level, double hours_left) {
    MineState::Mine_Mineral& slot = mine.Mine_Mineral_List[index];
    slot.MineralType = type;
    slot.Count = level;
    slot.Is_Proceed = true;
    slot.EndTime = Now().AddHours(hours_left);
  };
  dig(0, MineralType::스피넬광산, 7, 30);
  dig(1, MineralType::가공된크리스탈광산, 5, -1);
  dig(2, MineralType::용병의징표광산, 3, 5);

  for (auto& crystals : game.Of<CrystalPave>().Crystals) crystals = 240;
  std::ranges::copy(std::array{12, 9, 10, 6}, game.Of<CrystalPave>().StoneLevels.begin());
});

}  // namespace
