#include "goods/chart_goods.h"
#include "growth/arcana/artifact.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/mode_curves.h"
#include "server/charts/chart.h"
#include "server/charts/curves.h"

namespace {

using namespace curves;

// --- Unknown men ---

const ChartOf<Unknown_Men_Struct> kUnknownMenFloors(
    "알수없는자_v4",
    [] {
      // In spinel, by the floor: each pays a twelfth more than the one below, and later, when it takes days, a
      // thirtieth.
      static constexpr Point kWorthPower[] = {{0, 4.3}, {30, 5.3}, {99, 6.3}};
      return Floors(100, kUnknownMenStages, [](int floor, double stage) {
        const double worth = std::pow(10, OnLines(kWorthPower, floor));
        return Unknown_Men_Struct{.Hp = HealthForHits(stage, kHits),
                                  .Damage = BlowOf(stage, kBlow),
                                  .Armor = ArmorAt(stage),
                                  .Magic_armor = MagicArmorAt(stage),
                                  .Offering = 10 + floor,
                                  .Spinel = AmountWorth(Reword::스피넬, worth),
                                  .Coverstone = AmountWorth(Reword::커버스톤, worth),
                                  .Soulstone = AmountWorth(Reword::영혼석, worth),
                                  .Swordpaper = AmountWorth(Reword::찢어진비급서, worth),
                                  .Gold = 1 + floor / 5,
                                  .Powder = AmountWorth(Reword::유물잔해, worth)};
      });
    },
    [](auto rows) { Challenges().Unknown_Men_Data = std::move(rows); },
    [](auto& chart) {
      chart.Column("hp", &Unknown_Men_Struct::Hp)
          .Column("attack", &Unknown_Men_Struct::Damage)
          .Column("armor", &Unknown_Men_Struct::Armor)
          .Column("magicarmor", &Unknown_Men_Struct::Magic_armor)
          .Column("offering", &Unknown_Men_Struct::Offering)
          .Column("spinel", &Unknown_Men_Struct::Spinel)
          .Column("coverstone", &Unknown_Men_Struct::Coverstone)
          .Column("soulstone", &Unknown_Men_Struct::Soulstone)
          .Column("swordpaper", &Unknown_Men_Struct::Swordpaper)
          .Column("gold", &Unknown_Men_Struct::Gold)
          .Column("powder", &Unknown_Men_Struct::Powder);
    });

// --- Spirit forest ---

using ForestStage = SpiritForestState::Spirit_Forest_Info;

const ChartOf<ForestStage> kSpiritForestFloors(
    "정령의숲_v3",
    [] {
      static constexpr int kSubStages = 5, kBestGrade = Artifact::MaxRate - 1;
      // By sub-stage: 0 ten monsters, 1 a boss, 2 a boss who strikes back.
      static constexpr int kBattles[kSubStages] = {2, 0, 1, 0, 1};
      return Floors(150, kForestStages, [](int floor, double stage) {
        const int main = floor / kSubStages, sub = floor % kSubStages, battle = kBattles[sub];
        const int grade = main / 3;
        ForestStage row{.Main_Floor = main + 1,
                        .Sub_Floor = sub,
                        .Battle_Type = battle,
                        .HP = HealthForHits(stage, battle == 0 ? kHits / 10 : kHits),
                        .Attack = BlowOf(stage, kBlow),
                        .Armor = ArmorAt(stage),
                        .MagicArmor = MagicArmorAt(stage),
                        .First_Reward_Artifact = std::min(kBestGrade, grade + (sub == 0))};
        // A grade at 0 percent is a gift that every sweep brings.
        if (grade >= 3) row.Artifact_Types = {grade - 3}, row.Artifact_Probabilities = {0};
        for (const auto& [step, percent] : {std::pair(1, 2.f), {0, 18.f}, {-1, 80.f}}) {
          const int found = std::clamp(grade + step, 0, kBestGrade);
          if (row.Artifact_Types.empty() || row.Artifact_Types.back() != found) {
            row.Artifact_Types.push_back(found);
            row.Artifact_Probabilities.push_back(0);
          }
          row.Artifact_Probabilities.back() += percent;
        }
        return row;
      });
    },
    [](auto rows) { Game().Of<Artifact>().Spirit_Forest_Infos = std::move(rows); },
    [](auto& chart) {
      chart.Column("main_floor", &ForestStage::Main_Floor)
          .Column("sub_floor", &ForestStage::Sub_Floor)
          .Column("battle_type", &ForestStage::Battle_Type)
          .Column("hp", &ForestStage::HP)
          .Column("attack", &ForestStage::Attack)
          .Column("armor", &ForestStage::Armor)
          .Column("magicarmor", &ForestStage::MagicArmor)
          .Column("flrst_reward", &ForestStage::First_Reward_Artifact)
          .template Column<JsonText>("sweep_index", &ForestStage::Artifact_Types)
          .template Column<JsonText>("sweep_percent", &ForestStage::Artifact_Probabilities)
          .Scaled(&ForestStage::HP)
          .Needs(1);
    });

}  // namespace
