#include "stand/late_player.h"

#include "server/charts/chart.h"

void MakeLatePlayer() {
  LoadNewPlayer();
  for (const auto lines : LateLines::All()) lines(Game());
}
