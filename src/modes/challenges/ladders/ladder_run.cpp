#include "modes/challenges/ladders/ladder_run.h"

#include "battle/effects.h"
#include "battle/hero/rig.h"
#include "modes/challenges/ladders/ladder_screens.h"

using namespace engine;

void LadderManager::Created() {
  ContentsManager::Created();
  screen->Current_Floor->Set(ladder_.FullName(ladder_.floor() + 1));
}

void LadderManager::Success_Event() { OpenSuccessPopup(ladder_, ladder_.Win(TimeLeft())); }

Routine LadderManager::DropIn(Vec2 place, Color light, std::function<Animator&(Object&)> make) {
  constexpr float kFrom = 20, kAFrame = 0.2f, kSize = 0.72f;
  Object& star = object().NewChild("EnterEffect");
  star.SetOrder(Layer::Unit, 800);
  star.Add<Image>("effects/glow", Vec2{1.6f, 4}).look.tint = light;
  for (star.position = place + Vec2{0, kFrom}; star.position.y > place.y + 1; star.position.y -= kAFrame) {
    co_await NextFrame();
  }
  star.Destroy();

  Object& stand = object().NewChild("Helper_Pos");
  stand.position = place;
  stand.scale = {place.x < kMonsterPlace.x - 1 ? kSize : -kSize, kSize};
  constexpr int kBehindAll = -1, kBeforeAll = 40;
  const int order = place.y > kMonsterPlace.y ? kBehindAll : kBeforeAll;
  stand.SetOrder(Layer::Unit, order);
  stand.NewChild("landing").Add<Effect>(std::vector{Bloom("effects/ring", light, 1, 4, 0.5f), Sparks(light, 12)});
  Animator& helper = make(stand);
  const Rigmar_SpriteList* rig = stand.GetBelow<Rigmar_SpriteList>();
  while (IsRunning()) {
    // Whoever leaps over the others passes before their bars and numbers.
    constexpr float kLeaps = 1;
    stand.SetOrder(Layer::Unit, rig && rig->Figure().position.x > kLeaps ? kBeforeAll : order);
    co_await NextFrame();
  }
  helper.SetTrigger("Idle");
}

LadderBoss::LadderBoss(const Ladder& ladder, const HitRules& hits, const StrikeRules& strikes)
    : ModeBoss(hits, strikes),
      floor(std::min(*ladder.floor(), ladder.floors() - 1)),
      row(ladder.boss(floor)),
      look(ladder.LookOf(row)) {}

void LadderBoss::JoinTheFloor() {
  Join({row.Hp, row.Damage, row.Armor, row.MagicArmor, row.Evasion});
  Start(Attacks());
}

void LadderBoss::HeavyAttack(const Strike& strike) {
  World::Get().camera.Shake(0.15f, 0.3f);
  Base_Attack(strike);
}

Routine LadderBoss::Series(bool IsMagic) {
  const Dmage_Type type = IsMagic ? Dmage_Type::마법데미지 : Dmage_Type::기본데미지;
  return continuousAttack({.Percent = 20, .IsMagic = IsMagic, .dmage_Type = type, .Is_Continuousattack = true}, 5);
}

void LadderBoss::MagicAtHero(const BigInteger& damage, bool Evasionrate_Ignore) {
  if (!playerAnimation) return;
  body->Spell(playerAnimation->Get_BodyPos());
  playerAnimation->GetDamage(damage, true, Dmage_Type::마법데미지, false, Evasionrate_Ignore, 1);
}

void LadderBoss::Every(float seconds, std::function<void()> action) {
  Start([this, seconds, action = std::move(action)]() -> Routine {
    while (true) {
      co_await Seconds(seconds);
      if (!playerAnimation) co_return;
      action();
    }
  });
}

SceneryLook SceneryOf(const Ladder& ladder) {
  const Place& place = ladder.tile.row.look.place;
  if (!place.above.starts_with("stars")) return SceneryOf(place);
  return SceneryOf(place, {}, "scenery/moon?F4F0DC");
}
