#include "stand/late_player.h"

#include "engine/objects/world.h"
#include "server/charts/chart.h"
#include "server/session.h"

void MakeLatePlayer() {
  LoadNewPlayer();
  for (const auto lines : LateLines::All()) lines(Game());
  if (!OwnService()) return;
  Yesterday([&] {
    for (const auto requests : LateRequests::All()) requests(Service());
  });
}

void Yesterday(const std::function<void()>& deed) {
  constexpr double kDay = 24 * 3600;
  engine::Clock& clock = engine::World::Get().clock();
  clock.Advance(-kDay);
  deed();
  clock.Advance(kDay);
}
