#include "battle/hero/bonus_attack.h"

#include "battle/monsters/create_monster.h"
#include "engine/base/random.h"
#include "engine/drawing/graphics.h"
#include "player/stats/calculate_manager.h"
#include "shell/game_manager.h"
#include "shell/object_pooler.h"

using namespace engine;

namespace {

struct Bonus_Attack : Component {
  double start = 0;
  Ref<Monster> aimed_at;  // its pool outlasts the scene, and the next one's monster isn't its business

  void Frame() override {
    constexpr float kSpeed = 20, kTouch = 0.5f;
    constexpr double kLife = 0.5;
    const World& world = World::Get();
    Monster* monster = CreateMonster::Current();
    if (!monster || aimed_at != monster || world.GameTime() - start > kLife) return object().Hide();
    const Vec2 target = monster->CenterPositon();
    object().position = Lerp(object().position, target, std::min(kSpeed * world.DeltaTime(), 1.f));
    const Vec2 left = target - object().position;
    if (std::hypot(left.x, left.y) > kTouch) return;
    object().Hide();
    monster->GetDamage({Attack_Damage(50)}, Sword_Type::비급본, false);
  }

  static Dmage_info Attack_Damage(int Percent) {
    const CalculateManager& stats = HeroStats();
    const BigInteger damage = stats.Get_Damage_Cal(false, true) * Percent / 100;
    if (Chance("hits").Range(0.f, 100.f) > stats.Get_Critical_Rate()) return {damage, Dmage_Type::기본데미지};
    return {damage * stats.Get_Critical_Damage_Cal() / 100, Dmage_Type::치명타데미지};
  }
};

const Pool kPool("Bonus_Attack", 6, [](Object& object) {
  object.SetOrder(Layer::Unit, 810);
  object.Add<Bonus_Attack>();
  Image& light = object.Add<Image>("effects/glow", Vec2{1.1f, 0});
  light.look.tint = Color::Hex(0xffe08a);
  light.look.glow = 0.3f;  // still golden over grass
});

}  // namespace

void LaunchBonusAttack(Vec2 from, Monster& at) {
  Bonus_Attack& light = *ObjectPooler::SpawnFromPool("Bonus_Attack", from).Get<Bonus_Attack>();
  light.start = World::Get().GameTime();
  light.aimed_at = &at;
}
