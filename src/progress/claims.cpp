#include "progress/claims.h"

#include "server/data_manager.h"
#include "shell/public_library.h"
#include "shell/red_dot.h"

int DaysSince(engine::ServerTime start) {
  constexpr double kDay = 24 * 60 * 60;
  return std::max(static_cast<int>((DataManager::Now() - start) / kDay), 0);
}

void FollowClaims(RedDot& dot) { dot.Watch(RewardClaimed); }

void TellClaimed() {
  Publiclibrary::NoticePoPUP_Global(InfoType::보상획득);
  RewardClaimed();
}
