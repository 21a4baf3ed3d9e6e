#include "guild/contents/guild_contents.h"
#include "modes/challenges/challenge_stage.h"
#include "server/charts/chart.h"
#include "server/charts/curves.h"

namespace {

using namespace curves;

const ChartOf<SwordsmanMonster_Struct> kChart(
    "길드점령전_v2",
    [] {
      // A row holds the weakest monster. The strongest one that is no large one takes a hero of the recommended stage
      // a few hits.
      constexpr int kSteps = 60;
      constexpr double kHitsOfStrongest = 4;
      return Levels(kSteps - 1, [](int row) {
        const WarStep step = GuildWarMonster_Hp_Rate(row + 1);
        const double hits = kHitsOfStrongest / std::pow(step.Rate, WarStep::kPowers - 1);
        const double stage = std::min(step.stage, kStages);
        return SwordsmanMonster_Struct{
            .Hp = HealthForHits(stage, hits), .Armor = ArmorAt(stage), .MagicArmor = MagicArmorAt(stage)};
      });
    },
    [](auto rows) { Challenges().GuildWarMonsters = std::move(rows); },
    [](auto& chart) {
      chart.Column("hp", &SwordsmanMonster_Struct::Hp)
          .Column("armor", &SwordsmanMonster_Struct::Armor)
          .Column("magicarmor", &SwordsmanMonster_Struct::MagicArmor);
    });

}  // namespace
