#include "growth/armour/armor_transcendence.h"
#include "growth/armour/armour_state.h"
#include "server/charts/chart.h"
#include "server/charts/curves.h"

namespace {

using namespace curves;

constexpr int kArmourLevels = ArmourState::kMostLevel;

// One of a piece's bonuses: so much more every so many levels. With a power of 2 each step is greater than the last; so
// that the first ones are felt too, each gives `least` besides.
struct ArmourBonus {
  const char* column;
  double ArmourLevel::* value;
  double more;
  int levels = 1, power = 1, least = 0;

  double At(int level) const {
    const int steps = level / levels;
    return power == 1 ? more * steps : least * steps + std::floor(more * std::pow(steps, power));
  }
};
struct ArmourPiece {
  const char* chart;
  std::array<ArmourBonus, 6> bonuses;  // those without a column are none
};
// By 방어구종류. The pieces open one after the other.
constexpr std::array<ArmourPiece, 8> kArmour{{
    {"방패",
     {{{"hp", &ArmourLevel::HP, 1},
       {"armor", &ArmourLevel::Armor, 1, 5},
       {"magic_armor", &ArmourLevel::Magic_armor, 1, 5},
       {"evasion", &ArmourLevel::Evasion, 1, 4},
       {"exp_bonus", &ArmourLevel::Exp_bonus, 1, 2},
       {"gold_bonus", &ArmourLevel::Gold_bonus, 1, 2}}}},
    {"헬멧",
     {{{"cri_dam", &ArmourLevel::Critical_Dmg, 1},
       {"stat_hp", &ArmourLevel::Stat_HP, 1},
       {"final_cri_dam", &ArmourLevel::Final_Critical_Dmg, 2}}}},
    {"반지",
     {{{"stat_atk", &ArmourLevel::Stat_Dmg, 0.0075, 1, 3, 1},
       {"magic_armor", &ArmourLevel::Magic_armor, 1, 10},
       {"min_atk", &ArmourLevel::Minimum_Damage, 1, 10}}}},
    {"팬던트",
     {{{"stat_hp", &ArmourLevel::Stat_HP, 0.75},
       {"exp_bonus", &ArmourLevel::Exp_bonus, 1},
       {"gold_bonus", &ArmourLevel::Gold_bonus, 1},
       {"cover2_bonus", &ArmourLevel::coverstone_Get_two, 0.125}}}},
    {"쉴드",
     {{{"hp", &ArmourLevel::HP, 2},
       {"armor", &ArmourLevel::Armor, 1, 4},
       {"magic_armor", &ArmourLevel::Magic_armor, 1, 4},
       {"spinel", &ArmourLevel::Spinel, 1, 20}}}},
    {"헬멧Lv2",
     {{{"cri_dam", &ArmourLevel::Critical_Dmg, 2},
       {"weapon_cri", &ArmourLevel::Weapon_CriticalDamage, 0.035, 1, 2, 1},
       {"coverstone3", &ArmourLevel::Coverstone3, 0.125}}}},
    {"반지Lv2",
     {{{"realhp", &ArmourLevel::HP, 1e5, 1, 2},
       {"soul_3", &ArmourLevel::SoulStone3, 1, 10},
       {"sacrifice", &ArmourLevel::Sacrifice, 0.0625}}}},
    {"팬던트Lv2",
     {{{"hp", &ArmourLevel::Final_HP, 1},
       {"soul_4", &ArmourLevel::SoulStone4, 1, 10},
       {"crystal", &ArmourLevel::Crystal_Count, 1, 10}}}},
}};

template <size_t piece>
ChartOf<ArmourLevel> ArmourChart() {
  return {kArmour[piece].chart,
          [] {
            return Levels(kArmourLevels, [](int level) {
              // Each piece costs more than the one before it: the first takes about half a million spinel, the last
              // some five million.
              ArmourLevel row{.Cost_spinel = Whole<int>(6.5 * std::pow(1.4, piece) * std::pow(level, 1.2)),
                              .Sacrifice_count = static_cast<int>(piece + 1) * (1 + level / 20)};
              for (const ArmourBonus& bonus : kArmour[piece].bonuses) {
                if (bonus.column) row.*bonus.value = bonus.At(level);
              }
              return row;
            });
          },
          [](auto rows) { Game().Of<ArmourState>().Armor_Data[piece] = std::move(rows); },
          [](auto& chart) {
            for (const ArmourBonus& bonus : kArmour[piece].bonuses) {
              if (bonus.column) chart.Column(bonus.column, bonus.value);
            }
            chart.Column("cost_spinel", &ArmourLevel::Cost_spinel)
                .Column("sacrifice_count", &ArmourLevel::Sacrifice_count)
                .Needs(kArmourLevels + 1);
          }};
}
const auto kArmourCharts = []<size_t... piece>(std::index_sequence<piece...>) {
  return std::array<ChartOf<ArmourLevel>, sizeof...(piece)>{ArmourChart<piece>()...};
}(std::make_index_sequence<kArmour.size()>());

using Transcendence = ArmorTranscendence::ChartData;

std::vector<Transcendence> MakeTranscendence() {
  using Stat = ArmorTranscendence::StatType;
  // Besides its own health, each piece raises two other stats.
  constexpr std::array<std::array<Stat, 3>, 8> kStats{{
      {Stat::방패_최종HP, Stat::무기공격력퍼센트, Stat::현재치명타피해량},
      {Stat::투구_능력치HP, Stat::향상된무기공격력, Stat::최소최대데미지},
      {Stat::반지_최종HP, Stat::최종전직공격력, Stat::현재무기공격력},
      {Stat::팬던트_능력치HP, Stat::보너스어택데미지, Stat::향상된최종HP},
      {Stat::방패Lv2_최종HP, Stat::현재영혼공격력, Stat::향상된전직공격력},
      {Stat::투구Lv2_능력치HP, Stat::각성된치명타피해량, Stat::최종보너스어택데미지},
      {Stat::반지Lv2_최종HP, Stat::최종최소최대데미지, Stat::향상된능력치HP},
      {Stat::팬턴트Lv2_능력치HP, Stat::각성된능력치HP, Stat::향상된보너스어택데미지},
  }};
  std::vector<Transcendence> rows;
  for (size_t piece = 0; piece < kStats.size(); ++piece) {
    for (int level = 0; level <= ArmorTranscendence::LimitTranscendenceLevel; ++level) {
      rows.push_back({.EquipmentType = static_cast<ArmorTranscendence::EquipmentType>(piece),
                      .TranscendenceLevel = level,
                      .StatTypes = kStats[piece],
                      .StatRates = {2 * level, level, level},
                      // All together about four weeks of the offerings that he finds by then.
                      .Cost = 40 + level * 8 / 5,
                      .BonusStat = 5 * (level / 20)});
    }
  }
  return rows;
}

const ChartOf<Transcendence> kTranscendence(
    "방어구초월_v2", MakeTranscendence, [](auto rows) { Game().Of<ArmorTranscendence>().ChartDatas = std::move(rows); },
    [](auto& chart) {
      chart.Column("equip_type", &Transcendence::EquipmentType)
          .Column("transcendence", &Transcendence::TranscendenceLevel);
      for (size_t i = 0; i < 3; ++i) {
        chart.Column("stat_type" + std::to_string(i + 1), ItemOf(&Transcendence::StatTypes, i))
            .Column("stat_rate" + std::to_string(i + 1), ItemOf(&Transcendence::StatRates, i));
      }
      chart.Column("sacrifice_count", &Transcendence::Cost)
          .Column("bonus_stat", &Transcendence::BonusStat)
          .Needs(8 * (ArmorTranscendence::LimitTranscendenceLevel + 1));
    });

}  // namespace
