#include "player/stats/stat_slot.h"

#include "engine/base/numbers.h"
#include "shell/game_manager.h"

template <typename T>
static T As(double value) {
  if constexpr (std::integral<T>) {
    return engine::Truncate<T>(value);
  } else if constexpr (std::floating_point<T>) {
    return static_cast<T>(value);
  } else {
    return engine::TruncateBig(value);
  }
}

void FillSlot(StatSlot slot, int level, double each) {
  CalculateManager& slots = Game().Of<CalculateManager>();
  std::visit(
      [&]<typename T>(T CalculateManager::* member) {
        if constexpr (std::integral<T>) {
          slots.*member = engine::MultiplyClamped<T>(level, As<T>(each));
        } else {
          slots.*member = static_cast<T>(level) * As<T>(each);
        }
      },
      slot);
}

void SetSlot(CalculateManager& slots, StatSlot slot, double value) {
  std::visit([&]<typename T>(T CalculateManager::* member) { slots.*member = As<T>(value); }, slot);
}
