#include "modes/challenges/challenge_stage.h"
#include "modes/mode_curves.h"
#include "server/charts/chart.h"
#include "server/charts/curves.h"

namespace {

using namespace curves;

const ChartOf<SwordsmanMonster_Struct> kGuildWar(
    "길드점령전_v2",
    [] {
      constexpr Point kStages[] = {{0, 530}, {10, 1500}, {24, 3010}, {37, 5100}, {57, 8300}};
      // The first monster of a step; each kill makes the next one stronger.
      return Floors(60, kStages, [](int, double stage) {
        return SwordsmanMonster_Struct{
            .Hp = HealthForHits(stage, 0.2), .Armor = ArmorAt(stage), .MagicArmor = ArmorAt(stage)};
      });
    },
    [](auto rows) { Game().challengeStage->GuildWarMonsters = std::move(rows); },
    [](auto& chart) {
      chart.Column("hp", &SwordsmanMonster_Struct::Hp)
          .Column("armor", &SwordsmanMonster_Struct::Armor)
          .Column("magicarmor", &SwordsmanMonster_Struct::MagicArmor);
    });

}  // namespace
