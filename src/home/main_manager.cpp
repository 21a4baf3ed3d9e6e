#include "home/main_manager.h"

#include "battle/hero/player_animation.h"
#include "battle/run/contents_manager.h"
#include "engine/base/device.h"
#include "engine/motion/effect.h"
#include "engine/objects/world.h"
#include "home/bottom_tab.h"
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

// Keeps the fight in the room that the interface leaves: between the icons while a panel is open, else below them.
struct FightFraming : Component {
  struct View {
    float size, height;
  };
  static constexpr View kBetweenIcons{12, -0.25f}, kAbovePanel{10, 0}, kBelowIcons{10, 6};
  static constexpr float kGlide = 0.16f;  // of the remaining way, each frame

  void Started() override { Approach(1); }
  void LateFrame() override { Approach(kGlide); }
  void Destroyed() override { World::Get().camera.position = {}; }

  static void Approach(float share) {
    const Info_BottomTab* tabs = World::Get().Find<Info_BottomTab>();
    if (!tabs) return;
    const View view = !tabs->IsOpen()                        ? kBelowIcons
                      : Game().Of<LocalData>().Is_Icon_Close ? kAbovePanel
                                                             : kBetweenIcons;
    Camera& camera = World::Get().camera;
    camera.size = std::lerp(camera.size, view.size, share);
    camera.position.y = std::lerp(camera.position.y, view.height, share);
  }
};

// A run's fight moves down into the room that a closed panel leaves, or half the screen would be bare earth.
struct RunFraming : Component {
  void LateFrame() override {
    constexpr float kLowered = 4;
    const Info_BottomTab* tabs = World::Get().Find<Info_BottomTab>();
    float& height = World::Get().camera.position.y;
    height = std::lerp(height, tabs && !tabs->IsOpen() ? kLowered : 0, FightFraming::kGlide);
  }
  void Destroyed() override { World::Get().camera.position = {}; }
};

const AfterSceneChange kFramesRuns([] {
  World& world = World::Get();
  if (world.Find<ContentsManager>() && world.Find<PlayerAnimation>())
    world.Scene().NewChild("RunFraming").Add<RunFraming>();
});

}  // namespace

void MainManager::Created() {
  MakeSpring(object(), *this);
  object().Add<FightFraming>();
}

void MainManager::Started() {
  const GameManager& game = Game();
  if (device::HasPush() && !game.Of<LocalData>().Is_Push_First) PopupManager::Open_PopUP("푸쉬알림동의");
  OnMainScene::Run(*this);
}
