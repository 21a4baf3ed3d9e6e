#include "growth/potential/potential.h"
#include "server/charts/chart.h"
#include "server/charts/curves.h"
#include "server/tables/table.h"
#include "shell/game_manager.h"

namespace {

using PotentialStep = Potential::잠재능력각성정보;

const ChartOf<PotentialStep> kSteps(
    "잠재능력_v2",
    [] {
      return curves::Levels(40, [](int step) {
        // Each step opens ten levels of the seven stats and asks for eight of them on average.
        return PotentialStep{.TotalDamage = 10 * step * step,  // the calculator takes it times the step
                             .PureHP = 100000 * step,
                             .AwakeningCost = 1000 * (step + 1),
                             .AwakeningCondition = 7 * (10 * step + 8),
                             .MaxStats = 10 * (step + 1)};
      });
    },
    [](auto rows) { Game().Of<Potential>().잠재능력각성정보들 = std::move(rows); },
    [](auto& chart) {
      chart.Column("stat_total_dam", &PotentialStep::TotalDamage)
          .Column("stat_pure_hp", &PotentialStep::PureHP)
          .Column("awaken_cost", &PotentialStep::AwakeningCost)
          .Column("awakening_con", &PotentialStep::AwakeningCondition)
          .Column("stat_max", &PotentialStep::MaxStats)
          .Needs(1);
    });

const auto& PotentialSteps() { return Game().Of<Potential>().잠재능력각성정보들; }

const TableRules kPotentialRules{"Potential", {.order = 1000}};
const TableOf<Potential> kPotential("Potential", [](auto& table) {
  table.Column("AwakeningLevel", &Potential::잠재능력각성단계)
      .Within(0, [] { return std::ssize(PotentialSteps()) - 1; })
      .Column("StatReinforceLevels", &Potential::잠재능력_강화단계들)
      .Within(0, [] { return PotentialSteps().empty() ? -1 : PotentialSteps().back().MaxStats; });
});

}  // namespace
