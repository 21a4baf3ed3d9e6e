#include "events/mission_adventure.h"

#include "engine/base/numbers.h"

void MissionAdventure::미션_어드벤처_카운팅(미션어드벤처_Type type, int count) {
  const auto step = static_cast<size_t>(현재단계.Get());
  if (step >= 미션어드벤처_데이터차트리스트.size()) return;
  const auto& missions = 미션어드벤처_데이터차트리스트[step].Mission;
  for (size_t slot = 0; slot < MissionAdvanture_CurrentCount.size(); ++slot) {
    const auto kind = slot < missions.size() ? missions[slot] : 미션어드벤처_Type::접속시간달성하기;
    int& counted = MissionAdvanture_CurrentCount[slot];
    if (kind == type) counted = engine::AddClamped(counted, count);
  }
}
