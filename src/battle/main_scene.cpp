#include "battle/stage_places.h"
#include "battle/stage_spawner.h"
#include "engine/template.h"
#include "modes/framework/backgrounds.h"
#include "shell/game_manager.h"

using namespace engine;

namespace {

// The endless fight of the main stage.
const Template kMainScene(Template::Kind::Scene, "MainScene", [](Object& scene) {
  scene.NewChild("CreateMonster", [](Object& object) {
    object.SetOrder(Layer::Unit, 0);
    object.Add<CreateMonster_Normal>();
  });
  BackGround::Make(scene, PlaceOfStage(GameManager::instance->stage->current_Stage), MainSceneBackGround);
});

}  // namespace
