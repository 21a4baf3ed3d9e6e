#include "home/main_manager.h"

#include "engine/base/device.h"
#include "engine/motion/effect.h"
#include "engine/objects/world.h"
#include "player/costume/costume.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"
#include "shell/local_data.h"
#include "shell/popup.h"

using namespace engine;

namespace {

// Blossoms that the second chat window brings.
void MakeSpring(Object& scene, Component& owner) {
  Object& spring = scene.NewChild("Spring_Particle");
  spring.position = {0, 10};
  spring.SetOrder(Layer::Unit, 3);
  spring.Add<Effect>(EffectLook{.picture = "🌸",
                                .count = 26,
                                .seconds = 6,
                                .life = 6,
                                .speed = 1.8f,
                                .angle = 250,
                                .spread = 50,
                                .gravity = -0.35f,
                                .size = 0.4f,
                                .end_size = 0.3f,
                                .spin = 60,
                                .area = 5,
                                .loop = true});
  owner.WhileShown(Game().Of<Costume>().Of(Costume_Parts_Type::채팅창).Num,
                   [&spring](int window) { spring.Show(window == 1); });
}

}  // namespace

void MainManager::Created() { MakeSpring(object(), *this); }

void MainManager::Started() {
  const GameManager& game = Game();
  if (device::HasPush() && !game.Of<LocalData>().Is_Push_First) PopupManager::Open_PopUP("푸쉬알림동의");
  OnMainScene::Run(*this);
}
