#include "battle/monsters/monster_body.h"
#include "engine/objects/template.h"
#include "growth/mercenaries/roster.h"
#include "growth/mercenaries/soldier_card.h"
#include "growth/mercenaries/soldier_strikes.h"
#include "growth/pets/pet_figure.h"
#include "growth/pets/pets.h"
#include "shell/game_manager.h"
#include "strike_sheet.h"

using namespace engine;

namespace {

// `./dev look Mercenaries`: each at his blow, and beside it at that of his skill. Who is to guess them looks at
// `mercenaries_unnamed`.
template <bool named>
void Build(Object& scene) {
  std::vector<Striker> strikers;
  for (const SoldierType soldier : kAllSoldiers) {
    const SoldierStrikes& his = StrikesOf(soldier);
    const auto add = [&](const std::string& name, const SoldierStrike& first, const SoldierStrike& second, bool here) {
      strikers.push_back(
          {.name = named ? name : "",
           .dress = [=](Rigmar_SpriteList& rig) { DressAs(rig, soldier); },
           .pose =
               [=](int strike, float share) {
                 RigPose pose = StrikePose(strike % 2 ? second : first, share);
                 pose.step = 1;  // as heroes stand
                 return pose;
               },
           .hit =
               [=](Object& place) {
                 const std::array hits{HitOf(first, soldier, place), HitOf(second, soldier, place)};
                 return [hits, here, &place](int strike, MonsterBody& enemy) {
                   hits.at(strike % 2).Play(here ? place.GetBelow<Rigmar_SpriteList>()->BodyPos() : enemy.Center());
                 };
               }});
    };
    add(GameManager::EnumToString(soldier), his.first, his.second, his.gathers);
    const SoldierStrike& skill = soldier == SoldierType::지오 ? his.second : his.skill;  // he has none
    add(RowOf(soldier).look.emblem, skill, skill, false);
  }
  BuildStrikeSheet(scene, std::move(strikers));
}
const Template kNamed(Template::Kind::Scene, "Mercenaries", Build<true>);
const Template kUnnamed(Template::Kind::Scene, "mercenaries_unnamed", Build<false>);

// `./dev look Pets --frames 24 --every 0.05`: each form as it walks and as it strikes.
std::vector<Act> Pets(Object& stage) {
  std::vector<PetFigure*> figures;
  for (const 펫타입 타입 : {펫타입::zu, 펫타입::모리}) {
    for (const int level : PetFigure::FormLevels(타입)) {
      const Vec2 cell = PlaceOnSheet(static_cast<int>(figures.size()), 3, {8.2f, 7});
      Object& place = StandAt(stage, Vec2{-9.8f, 19} + cell);
      place.scale = {2.2f, 2.2f};
      figures.push_back(&place.Add<PetFigure>(타입));
      figures.back()->SetLevel(level);
    }
  }
  constexpr double kEvery = 1.2;  // so that a single picture is taken in the middle
  return {{kEvery, [figures] { std::ranges::for_each(figures, &PetFigure::Pounce); }}};
}
const Template kPets(Template::Kind::Scene, "Pets", [](Object& scene) {
  BuildSheetLand(scene);
  Perform(scene, Pets);
});

}  // namespace
