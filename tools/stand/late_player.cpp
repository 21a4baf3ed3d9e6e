#include "stand/late_player.h"

#include "engine/objects/world.h"
#include "server/charts/chart.h"
#include "server/data_manager.h"

void MakeLatePlayer() {
  LoadNewPlayer();
  for (const auto lines : LateLines::All()) lines(Game());
  DataManager& data = *DataManager::instance;
  if (!data.OwnService()) return;
  Yesterday([&] {
    for (const auto requests : LateRequests::All()) requests(data.session());
  });
}

void Yesterday(const std::function<void()>& deed) {
  constexpr double kDay = 24 * 3600;
  engine::Clock& clock = engine::World::Get().clock();
  clock.Advance(-kDay);
  deed();
  clock.Advance(kDay);
}
