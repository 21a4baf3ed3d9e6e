#include "strike_sheet.h"

#include "battle/field.h"
#include "battle/hero/swings.h"
#include "battle/monsters/monster_body.h"
#include "battle/scenery.h"
#include "engine/objects/world.h"
#include "shell/scene_view.h"

using namespace engine;

namespace {

struct StrikeSheet : Component {
  struct Fighter {
    Striker striker;
    Rigmar_SpriteList* rig;
    MonsterBody* enemy;
    std::function<void(int strike, MonsterBody& enemy)> hit;
  };
  static constexpr float kStrike = 0.6f;   // seconds
  static constexpr double kFirst = -0.13;  // so that a single picture is taken right after a blow
  std::vector<Striker> strikers;
  std::vector<Fighter> fighters;
  double begun = 0;
  int strikes = -1;
  bool landed = true;

  void Created() override {
    begun = World::Get().GameTime() + kFirst;
    constexpr int kColumns = 4;
    constexpr Vec2 kCell{6.5f, 5.95f}, kCorner{-12.6f, 21.9f};
    for (int cell = 0; Striker & striker : strikers) {
      const Vec2 corner = kCorner + PlaceOnSheet(cell, kColumns, kCell);
      const auto stand = [&](float before) -> Object& {
        Object& place = object().NewChild("place");
        place.position = corner + Vec2{before, 0};
        return place;
      };
      Object& place = stand(0);
      if (!striker.name.empty()) {
        place.NewChild("name", [&](Object& name) {
          name.position = {2.1f, -0.6f};
          name.SetSpace(Space::Screen);
          name.SetOrder(Layer::PoPUp, 0);
          Ui ui(name, {});
          ui.Set({.width = 180, .height = 24});
          ui.Text({}, theme::kSmall)->Set(striker.name);
        });
      }
      Rigmar_SpriteList& rig = Rigmar_SpriteList::Make(place);
      rig.object().SetOrder(Layer::Unit, 10);
      if (striker.dress) striker.dress(rig);
      MonsterBody& enemy = MonsterBody::Make(stand(kMonsterPlace.x - kHeroPlace.x));
      enemy.Wear(LookOfMonster(cell++, false));
      fighters.push_back({striker, &rig, &enemy, striker.hit(place)});
    }
  }

  void Frame() override {
    const double passed = (World::Get().GameTime() - begun) / kStrike;
    const auto share = static_cast<float>(passed - std::floor(passed));
    if (std::exchange(strikes, static_cast<int>(passed)) != static_cast<int>(passed)) landed = false;
    const bool lands = share >= kBlow && !std::exchange(landed, true);
    for (const auto& [striker, rig, enemy, hit] : fighters) {
      rig->Hold(striker.pose(strikes, share));
      if (!lands) continue;
      enemy->TakeBlow();
      hit(strikes, *enemy);
    }
  }
};

struct Performance : Component {
  std::vector<Act> (*cast)(Object& stage);
  explicit Performance(std::vector<Act> (*its_cast)(Object& stage)) : cast(its_cast) {}
  void Created() override { Start(Play(cast(object()))); }
  static Routine Play(std::vector<Act> acts) {
    while (true) {
      for (const auto& [after, act] : acts) {
        co_await Seconds(after);
        act();
      }
    }
  }
};

}  // namespace

void BuildSheetLand(Object& scene) {
  constexpr float kShrunk = 2.7f;
  scene.NewChild("view").Add<SceneView>(SceneView::Look{.zoom = 10 * kShrunk, .interface_shown = false});
  Scenery::Make(scene.NewChild("land", [](Object& land) { land.scale = {kShrunk, kShrunk}; }),
                {.sky_top = Color::Hex(0x86b8e0), .sky_bottom = Color::Hex(0x9cc88a), .earth = Color::Hex(0x9cc88a)});
}

Vec2 PlaceOnSheet(int cell, int columns, Vec2 size) {
  return size * Vec2{static_cast<float>(cell % columns), -static_cast<float>(cell / columns)};
}

Object& StandAt(Object& stage, Vec2 place, int order) {
  return stage.NewChild("place", [=](Object& made) {
    made.position = place;
    made.SetOrder(Layer::Unit, order);
  });
}

void BuildStrikeSheet(Object& scene, std::vector<Striker> strikers) {
  BuildSheetLand(scene);
  scene.NewChild<StrikeSheet>("strikers", [&](Object&, StrikeSheet& sheet) { sheet.strikers = std::move(strikers); });
}

void Perform(Object& scene, std::vector<Act> (*cast)(Object& stage)) { scene.NewChild("acts").Add<Performance>(cast); }
