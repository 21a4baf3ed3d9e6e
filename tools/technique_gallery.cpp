#include "battle/effects.h"
#include "battle/hero/hero_moves.h"
#include "battle/hero/special_sword_skills.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"
#include "player/techniques.h"
#include "shell/game_manager.h"
#include "strike_sheet.h"

using namespace engine;

namespace {

// `./dev look Techniques`: the basic attack and all techniques at their blow, as the hero strikes and what is seen of
// it. Who is to guess them looks at `techniques_unnamed`.
template <bool named>
void BuildTechniques(Object& scene) {
  std::vector<Striker> strikers;
  for (int technique = 0; technique <= kBaseTechniques; ++technique) {
    strikers.push_back({.name = named ? GameManager::EnumToString(static_cast<Swordsmanship>(technique)) : "",
                        .pose = [=](int strike, float share) { return StrokePose(technique, strike % 4, share); },
                        .hit =
                            [=](Object& place) {
                              auto& hits = place.NewChild("hits").Add<SwordSKillEffect>();
                              hits.Create_SkillParticle(technique);
                              return [&hits, technique](int strike, MonsterBody& enemy) {
                                const int step = strike % PlayerTechniques::kSteps;
                                hits.Play_Particle(step, enemy.Center(), &enemy);
                                enemy.TakeBlow(ShowImpact(technique, step, enemy.Center()));
                              };
                            }});
  }
  BuildStrikeSheet(scene, std::move(strikers));
}
const Template kTechniqueSheet(Template::Kind::Scene, "Techniques", BuildTechniques<true>);
const Template kUnnamedTechniques(Template::Kind::Scene, "techniques_unnamed", BuildTechniques<false>);

// `./dev look Manuals --frames 5`: the strong strike, its hit and the fast hit at each level of their manuals.
struct Manuals : Component {
  void Started() override {
    constexpr double kEvery = 0.5;
    for (int level = 0; level < 6; ++level) {
      float height = 12;
      for (const auto effect :
           {BattleEffect::격_Effect, BattleEffect::Strong_hit_Effect, BattleEffect::Fast_hit_Effect}) {
        PlayEffect(effect, {-11 + 4.4f * static_cast<float>(level), height}, level);
        height -= 6;
      }
    }
    After(kEvery, [this] { Started(); });
  }
};
const Template kManuals(Template::Kind::Scene, "Manuals", [](Object& scene) {
  BuildSheetLand(scene);
  scene.NewChild("manuals").Add<Manuals>();
});

}  // namespace
