#include "engine/motion/effect.h"
#include "engine/objects/template.h"
#include "goods/reword.h"
#include "server/data_manager.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"
#include "shell/labels.h"
#include "shell/public_library.h"
#include "shell/walker.h"

using namespace engine;

namespace {

constexpr double kHotTimeEvery = 40;  // seconds

// What the hot time pays, by the player's choice.
const _Reword_Item kHotTimeRewards[]{{Reword::스피넬, 200}, {Reword::커버스톤, 200}, {Reword::찢어진비급서, 10},
                                     {Reword::유물잔해, 5}, {Reword::영혼석, 250},   {Reword::에테르, 12}};

// A spirit that flies by during the hot time and leaves goods.
struct HotTImeAnimation : Walker {
  Object* body = nullptr;
  void Created() override {
    const Vec2 up{0, 1.6f};
    object().position = kLeftEdge + up;
    EndPos = kRightEdge + up;
    Speed = 0.06f;
    After(1.5, [] { HotTime_GetReword(); });
  }
  void LateFrame() override {
    if (!Walk()) return;
    body->position.y = 0.2f * std::sin(object().position.x * 3);
    body->rotation = 8 * std::cos(object().position.x * 3);
  }

  static void HotTime_GetReword() {
    const _Reword_Item& reward = kHotTimeRewards[static_cast<size_t>(GameManager::instance->HotTime_type)];
    GameManager::Get_Reword({reward});
    DataManager::instance->SaveLater({Publiclibrary::RewordToTableName(reward.reword)});
    UI_Material::Show(reward.Count, reward.reword);
  }
};

const Template kHotTime(Template::Kind::Thing, "HotTime_Character", [](Object& object) {
  object.SetOrder(Layer::Unit, 2);
  HotTImeAnimation& spirit = object.Add<HotTImeAnimation>();
  constexpr std::array kSpirits{"🧚‍♀️", "🧞‍♂️", "🦄"};
  Image& image = NewImage(object, kSpirits[Walker::Looks().Range(0, 3)], {1.5f, 0}, {});
  image.look.mirror = true;
  spirit.body = &image.object();
  object.Add<Effect>(EffectLook{.picture = "✨",
                                .count = 16,
                                .seconds = 0.8f,
                                .life = 0.7f,
                                .speed = 0.8f,
                                .gravity = -2,
                                .size = 0.35f,
                                .loop = true});
});

Routine HotTime_Creation(Object* scene) {
  while (true) {
    co_await RealSeconds(kHotTimeEvery);
    if (DataManager::instance->Is_HotTime) kHotTime.Make(*scene);
  }
}
const OnMainScene kComesBy([](Component& scene) { scene.Start(HotTime_Creation(&scene.object())); });

}  // namespace
