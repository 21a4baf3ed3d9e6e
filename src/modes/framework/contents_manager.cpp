#include "modes/framework/contents_manager.h"

#include "battle/player_animation.h"
#include "engine/world.h"

using namespace engine;

void ContentsManager::Started() { playerAnimation = World::Get().Find<PlayerAnimation>(); }

void ContentsManager::Enter(Player_Stage& value) {
  World::Get().SetTimeScale(1);
  if (reached_ != Player_Stage::Nomal) value = reached_;
  if (value == reached_) return;
  reached_ = value;
  timerRoutine.Stop();
  if (value == Player_Stage::Win) {
    playerAnimation->Success_PopUp();
    Success_Event();
  } else {
    if (monster_) monster_->playerAnimation = nullptr;
    playerAnimation->Fail_PopUp();
    Fail_Event();
  }
}
