#include "modes/mine/crystal_pave.h"
#include "modes/mine/mine_state.h"
#include "modes/mode_curves.h"
#include "server/charts/chart.h"
#include "server/charts/curves.h"

namespace {

using namespace curves;

// --- Mine entrance ---

using MineMonster = MineState::MineMonster_Struct;

const ChartOf<MineMonster> kMine(
    "광산입구_v1",
    [] {
      return Floors(2000, kMineStages, [](int, double stage) {
        return MineMonster{.Hp = HealthForHits(stage, kHits),
                           .Damage = BlowOf(stage, kBlow),
                           .Armor = ArmorAt(stage),
                           .Magic_armor = MagicArmorAt(stage)};
      });
    },
    [](auto rows) { Mine().MineMonsters = std::move(rows); },
    [](auto& chart) {
      chart.Column("hp", &MineMonster::Hp)
          .Column("attack", &MineMonster::Damage)
          .Column("armor", &MineMonster::Armor)
          .Column("magicarmor", &MineMonster::Magic_armor)
          .Scaled(&MineMonster::Hp);
    });

// --- Crystal polishing ---

using StonePrice = CrystalPave::ReinforcementPriceData;

const ChartOf<StonePrice> kStonePrices(
    "크리스탈연마가격_v1",
    [] {
      // 300 levels a stone: the last polishing level needs 1,100 of all four together.
      return Levels(299, [](int level) {
        const int few = 1 + level / 100, many = 1 + level / 50;
        return StonePrice{{{few, few}, {few, many}, {many, few}, {many, many}}};
      });
    },
    [](auto rows) { Pave().ReinforcementPriceDatas = std::move(rows); },
    [](auto& chart) {
      constexpr const char* kStones[] = {"lunastone_", "solarstone_", "solidstone_", "tenderstone_"};
      for (size_t stone = 0; stone < std::size(kStones); ++stone) {
        for (size_t kind = 0; kind < 2; ++kind) {
          chart.Column(kStones[stone] + std::to_string(kind + 1), [=](auto& row) -> auto& { return row[stone][kind]; });
        }
      }
      chart.Needs(1);
    });

}  // namespace
