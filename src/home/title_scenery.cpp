#include "home/title_scenery.h"

#include "battle/hero/player_look.h"
#include "engine/base/enum_name.h"
#include "engine/motion/tween.h"
#include "engine/objects/world.h"
#include "growth/armour/armour_state.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"
#include "shell/local_data.h"

using namespace engine;

namespace {

constexpr float kWidth = kScreen.x / kPixelsPerUnit;
constexpr float kStepsPerSecond = 0.9f;

const SceneryLook kDawn{.sky_top = Color::Hex(0x1f2352),
                        .sky_bottom = Color::Hex(0xffb08c),
                        .earth = Color::Hex(0x8f6a6f),
                        .layers = {{"scenery/stars", {0, 4.4f}, 0, kWidth},
                                   {"scenery/sun?FFE6B0", {2.2f, -1.5f}, 0, 5.7f},
                                   {"scenery/clouds?FFD9C8", {0, 1.2f}, 0.12f, 1, {1, 1, 1, 0.75f}},
                                   {"scenery/clouds?F5B8B0", {0, -0.6f}, 0.2f, 0.8f, {1, 1, 1, 0.5f}},
                                   {"scenery/mountains?6A5A9C,FFE3D6", {0, -3}, 0.07f, 1.6f},
                                   {"scenery/hills?5F6FA8", {0, -4}, 0.16f, 1.5f},
                                   {"scenery/pines?3F6B74,3A3350,D8E6F0", {0, -4}, 0.35f},
                                   {"scenery/trees?4E9A5B,6B4630", {0, -4}, 0.8f},
                                   {"scenery/ground?5FA45A", {0, -10}, 1.5f, 1.9f}}};

const EffectLook kFireflies{.picture = "effects/glow",
                            .count = 22,
                            .seconds = 4,
                            .life = 4,
                            .speed = 0.5f,
                            .spread = 120,
                            .size = 0.22f,
                            .end_size = 0.05f,
                            .color = Color::Hex(0xfff0a0, 0.9f),
                            .end_color = Color::Hex(0xffd070, 0),
                            .area = 4.5f,
                            .loop = true};

// The title comes before the player's rows, so the device keeps how he last looked: his job, his awakenings, what he
// wears and the levels of his armour.
const BeforeSaveBatch kRemembersHim([](bool) {
  const PlayerLook own = OwnLook();
  const Current_Costume& worn = own.costume;
  std::vector<int> look{std::to_underlying(own.job),
                        own.awakening,
                        own.soul_awakening,
                        worn.Hair_Num,
                        worn.Eyes_Num,
                        worn.Top_Num,
                        worn.Bottom_Num,
                        worn.Weapon_Num};
  for (const int level : Game().Of<ArmourState>().Armor_Count) look.push_back(level);
  LocalData& device = Game().Of<LocalData>();
  if (std::exchange(device.Last_Look, look) != look) Game().Of<LocalData>().Save();
});

PlayerLook LastLook() {
  size_t place = 0;
  const auto next = [&look = Game().Of<LocalData>().Last_Look, &place] {
    return place < look.size() ? std::max(look[place++], 0) : 0;
  };
  PlayerLook look;
  if (const auto job = static_cast<ChangeJob>(next()); IsMember(job)) look.job = job;
  for (int* number : {&look.awakening, &look.soul_awakening, &look.costume.Hair_Num, &look.costume.Eyes_Num,
                      &look.costume.Top_Num, &look.costume.Bottom_Num, &look.costume.Weapon_Num}) {
    *number = next();
  }
  look.costume = Wearable(look.costume);
  std::array<int, std::tuple_size_v<decltype(ArmourState::Armor_Count)>> levels;
  std::ranges::generate(levels, next);
  look.armour = WornArmour::Of([&](방어구종류 piece) { return levels.at(std::to_underlying(piece)); });
  return look;
}

}  // namespace

void TitleScenery::Created() {
  scenery_ = &Scenery::Make(object(), kDawn);
  object().NewChild("hero", [this](Object& hero) {
    hero.SetOrder(Layer::Unit, 0);
    hero.position = {-1.28f, -5.2f};
    hero.scale = {1.25f, 1.25f};
    hero_ = &Rigmar_SpriteList::Make(hero);
    hero_->Wear(LastLook());
  });
  object().NewChild("fireflies", [](Object& lights) {
    lights.SetOrder(Layer::Unit, 1);
    lights.position = {0, -4.5f};
    lights.Add<Effect>(kFireflies);
  });
}

void TitleScenery::Frame() {
  const float passed = pace * World::Get().DeltaTime();
  scenery_->Scroll(passed);
  steps_ += kStepsPerSecond * passed;
  const float swing = std::sin(steps_ * 2 * std::numbers::pi_v<float>);
  hero_->Hold({.lift = 0.07f * (1 - std::abs(swing)),
               .head = 1.5f * swing,
               .left_leg = -24 * swing,
               .right_leg = 24 * swing,
               .left_arm = -14 - 22 * swing,
               .right_arm = 38 + 5 * swing});
}

void TitleScenery::Destroyed() { World::Get().camera.position = {}; }

void TitleScenery::ZoomStart() {
  hero_->Wear(OwnLook());  // the device may have forgotten him, or know the one of the other server
  Camera& camera = World::Get().camera;
  const auto step = [this, &camera, size = camera.size, place = camera.position](float share) {
    if (pace == 0) return;
    camera.size = std::lerp(size, 4.5f, share);
    camera.position = Lerp(place, {-1.28f, -4.3f}, share);
  };
  Tween(object(), 3, step, Ease::InOut).Play();
}
