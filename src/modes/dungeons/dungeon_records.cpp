#include "modes/dungeons/forest/spirit_forest_state.h"
#include "modes/dungeons/training/training_center.h"
#include "player/stats/calculate_manager.h"
#include "server/play.h"
#include "shell/game_manager.h"

int TrainingCenter::Get_LimitCoverStone() const {
  return LimitCoverStone + HeroStats().offering_TrainingCenter_Coverstone_Limit_Add;
}

// While the player is loaded, the offering's part of the limit isn't known yet.
void TrainingCenter::Cap(int& bank) const {
  bank = std::max(bank, 0);
  if (IsInPlay()) bank = std::min(bank, Get_LimitCoverStone());
}

const SpiritForestState::Spirit_Forest_Info& SpiritForestState::NextFight() const {
  return Spirit_Forest_Infos.at(std::min(static_cast<size_t>(*Spririt_Forest_Floor), Spirit_Forest_Infos.size() - 1));
}
