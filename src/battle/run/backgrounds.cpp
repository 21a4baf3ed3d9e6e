#include "battle/run/backgrounds.h"

#include "battle/run/contents_manager.h"
#include "engine/objects/world.h"
#include "player/stats/calculate_manager.h"
#include "shell/game_manager.h"

using namespace engine;

BackGround& BackGround::Make(Object& scene, const SceneryLook& look, const SpawnPacing& pacing) {
  const auto build = [&](Object& object, BackGround& made) { made.scenery = &Scenery::Make(object, look); };
  return scene.NewChild<BackGround>("BackGround", build, pacing);
}

Encounter_BackGround& Encounter_BackGround::Make(Object& scene, const SceneryLook& look, Object& waiting, float speed,
                                                 std::function<void()> meet) {
  const auto build = [&](Object& object, Encounter_BackGround& made) { made.scenery = &Scenery::Make(object, look); };
  return scene.NewChild<Encounter_BackGround>("BackGround", build, waiting, speed, std::move(meet));
}

void BackGround::Created() { playerAnimation = &Create_Character(); }

void BackGround::Started() {
  createMonster = World::Get().Find<CreateMonster>();
  contentsManager = World::Get().Find<ContentsManager>();
}

float BackGround::ResultTime() const {
  if (!pacing_.Is_Shortened) return pacing_.Maxtime;
  if (playerAnimation->isFeverTime) return 0.3f;
  return pacing_.Maxtime * (1 - HeroStats().pet_Respawn_time / 100);
}

void BackGround::FixedStep() {
  if (!playerAnimation || (contentsManager && contentsManager->Player_Stage_ != Player_Stage::Nomal)) return;
  if (pacing_.Is_Approach && asked_) return;
  const float step = World::Get().DeltaTime();
  if (!pacing_.Is_Approach && (createMonster->CurrentMonster || !playerAnimation->Get_State())) {
    if (pacing_.Is_Fever_Scroll && playerAnimation->isFeverTime) scenery->Scroll(step);
  } else if (CurrentTime < ResultTime()) {
    CurrentTime += step;
    scenery->Scroll(step);
  } else if (createMonster->DisplayCheck()) {
    CurrentTime = 0;
    asked_ = true;
    createMonster->CreateUnit();
  }
}

void Encounter_BackGround::Created() { playerAnimation_ = &Create_Character(); }

void Encounter_BackGround::Frame() {
  constexpr float kMeetingPlace = 2.75f;
  if (!meet_) return;
  const float step = World::Get().DeltaTime();
  if (waiting_->position.x > kMeetingPlace) {
    scenery->Scroll(step);
    waiting_->position.x -= speed_ * step;
    return;
  }
  std::exchange(meet_, nullptr)();
  playerAnimation_->Set_Trigger_Animation("Idle");
}
