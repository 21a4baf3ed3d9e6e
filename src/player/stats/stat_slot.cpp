#include "player/stats/stat_slot.h"

#include "engine/base/numbers.h"
#include "shell/game_manager.h"

void FillSlot(StatSlot slot, int level, float each) {
  CalculateManager& slots = *GameManager::instance->calculateManager;
  if (const auto* whole = std::get_if<int CalculateManager::*>(&slot)) {
    slots.*(*whole) = engine::MultiplyClamped(level, static_cast<int>(each));
  } else {
    slots.*std::get<float CalculateManager::*>(slot) = static_cast<float>(level) * each;
  }
}
