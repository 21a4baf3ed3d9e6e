#include "progress/claims.h"

#include "shell/public_library.h"
#include "shell/red_dot.h"

void FollowClaims(RedDot& dot) { dot.Watch(RewardClaimed); }

void TellClaimed() {
  Publiclibrary::NoticePoPUP_Global(InfoType::보상획득);
  RewardClaimed();
}
