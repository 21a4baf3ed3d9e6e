#include "growth/abilities/ability_state.h"

#include "engine/base/random.h"
#include "growth/abilities/ability_ends.h"
#include "growth/abilities/limit_break.h"
#include "growth/relics/statues/statue_state.h"
#include "player/stats/calculate_manager.h"
#include "shell/game_manager.h"

using Bonus = AbilityState::LimitBreakStat::Bonus;
const std::array<AbilityState::LimitBreakStat, 22> AbilityState::kLimitBreaks{{
    {Ablity_type::능력치공격력, 1850, Bonus::kStandard, true},
    {Ablity_type::최종공격력, 305},
    {Ablity_type::치명타피해량, 230000, Bonus::kStandard, true},
    {Ablity_type::최종치명타피해량, 350},
    {Ablity_type::최소최대데미지, 105},
    {Ablity_type::능력치HP, 1500, Bonus::kHealth, true},
    {Ablity_type::최종HP, 1200, Bonus::kHealth},
    {Ablity_type::보너스어택데미지, 1000},
    {Ablity_type::마법보너스어택데미지, 275},
    {Ablity_type::향상된능력치공격력, 90, Bonus::kHigh},
    {Ablity_type::향상된무기공격력, 70, Bonus::kHigh},
    {Ablity_type::향상된무기치명타피해량, 80, Bonus::kHigh},
    {Ablity_type::향상된최종공격력, 55, Bonus::kHigh},
    {Ablity_type::향상된최종치명타피해량, 55, Bonus::kHigh},
    {Ablity_type::스테이지피해량, 150},
    {Ablity_type::황금동굴피해량, 400},
    {Ablity_type::향상된능력치HP, 60, Bonus::kHealth},
    {Ablity_type::향상된최종HP, 60, Bonus::kHealth},
    {Ablity_type::향상된최종물리데미지, 100},
    {Ablity_type::최종마법보너스어택데미지, 100},
    {Ablity_type::모험가최종데미지, 100, Bonus::kHigh},
    {Ablity_type::광산입구피해량, 500},
}};

// What a line's value is drawn from: one row a type from 1 up, one range a grade with both ends included.
struct Draws {
  struct Range {
    float low, high;
  };
  std::array<Range, 7> ranges;
  std::string_view decimals = "0000000";  // by grade
};
static constexpr std::array<Draws, 35> kDraws{{
    {{{{20, 40}, {60, 90}, {120, 160}, {200, 250}, {330, 400}, {470, 500}, {620, 650}}}},
    {{{{5, 10}, {15, 20}, {28, 36}, {50, 65}, {80, 95}, {110, 120}, {150, 165}}}},
    {{{{100, 1000}, {1500, 2500}, {4500, 8000}, {13000, 18000}, {28000, 38000}, {45000, 50000}, {67000, 70000}}}},
    {{{{6, 12}, {18, 24}, {35, 45}, {60, 80}, {95, 115}, {135, 145}, {180, 200}}}},
    {{{{3, 6}, {12, 18}, {26, 32}, {45, 55}, {70, 85}, {95, 100}, {130, 140}}}},
    {{{{2, 10}, {12, 22}, {34, 44}, {56, 66}, {78, 88}, {95, 100}, {130, 140}}}},
    {{{{20, 40}, {60, 90}, {120, 160}, {200, 250}, {330, 400}, {470, 500}, {620, 650}}}},
    {{{{10, 25}, {50, 75}, {100, 135}, {170, 209}, {250, 290}, {360, 400}, {550, 600}}}},
    {{{{4, 10}, {11, 21}, {32, 42}, {53, 63}, {74, 84}, {95, 100}, {130, 140}}}},
    {{{{4, 10}, {11, 21}, {32, 42}, {53, 63}, {74, 84}, {95, 100}, {130, 140}}}},
    {{{{8, 20}, {22, 42}, {64, 84}, {106, 126}, {148, 168}, {180, 200}, {220, 240}}}},
    {{{{20, 40}, {60, 90}, {120, 160}, {200, 250}, {330, 400}, {470, 500}, {620, 650}}}},
    {{{{20, 40}, {60, 90}, {120, 160}, {200, 250}, {330, 400}, {470, 500}, {620, 650}}}},
    {{{{6, 12}, {20, 30}, {60, 90}, {130, 170}, {220, 270}, {320, 350}, {450, 460}}}},
    {{{{3, 6}, {12, 18}, {30, 40}, {60, 80}, {100, 120}, {140, 150}, {190, 200}}}},
    {{{{1, 3}, {5, 9}, {12, 16}, {20, 24}, {28, 32}, {36, 40}, {40, 40}}}},
    {{{{0.1, 0.2}, {0.3, 0.4}, {0.5, 0.6}, {0.8, 1}, {1.2, 1.4}, {1.7, 2}, {2.2, 2.6}}}, "2222222"},
    {{{{0.2, 0.4}, {0.6, 0.8}, {1.2, 1.6}, {2, 2.5}, {3, 3.5}, {4.2, 5}, {5.5, 6.5}}}, "1111112"},
    {{{{0.5, 1}, {2, 3}, {4, 6}, {8, 10}, {12, 14}, {17, 20}, {24, 27}}}, "1111111"},
    {{{{2, 4}, {6, 9}, {12, 16}, {20, 25}, {33, 40}, {47, 50}, {50, 50}}}},
    {{{{0.3, 0.75}, {0.9, 1.65}, {2.25, 3.75}, {4.5, 5.4}, {6.3, 7.2}, {8.4, 9.45}, {10.5, 11.25}}}, "2221122"},
    {{{{0.3, 0.6}, {0.75, 1.2}, {1.5, 2.1}, {2.4, 3.3}, {3.75, 4.8}, {5.25, 6.45}, {7.05, 7.5}}}, "2222222"},
    {{{{0.3, 0.6}, {0.75, 1.2}, {1.5, 2.1}, {2.4, 3.3}, {3.75, 4.8}, {5.25, 6.45}, {7.05, 7.5}}}, "2222222"},
    {{{{0.15, 0.45}, {0.6, 0.9}, {1.2, 1.65}, {1.8, 2.4}, {2.7, 3.6}, {3.9, 4.8}, {5.4, 6}}}, "2222222"},
    {{{{0.15, 0.45}, {0.6, 0.9}, {1.2, 1.65}, {1.8, 2.4}, {2.7, 3.6}, {3.9, 4.8}, {5.4, 6}}}, "2222222"},
    {{{{1, 2}, {4, 6}, {7, 10}, {12, 17}, {24, 32}, {36, 40}, {48, 52}}}},
    {{{{5, 10}, {20, 40}, {50, 70}, {80, 110}, {120, 160}, {175, 215}, {235, 250}}}},
    {{{{0.3, 0.6}, {0.75, 1.2}, {1.5, 2.1}, {2.4, 3.3}, {3.75, 4.8}, {5.25, 6.45}, {7.05, 7.5}}}, "2222222"},
    {{{{0.3, 0.6}, {0.75, 1.2}, {1.5, 2.1}, {2.4, 3.3}, {3.75, 4.8}, {5.25, 6.45}, {7.05, 7.5}}}, "2222222"},
    {{{{0.26, 0.53}, {0.61, 1}, {1.33, 1.87}, {2.13, 2.93}, {3.33, 4.27}, {4.67, 5.73}, {6.27, 6.67}}}, "2222222"},
    {{{{0.26, 0.53}, {0.61, 1}, {1.33, 1.87}, {2.13, 2.93}, {3.33, 4.27}, {4.67, 5.73}, {6.27, 6.67}}}, "2222222"},
    {{{{0.6, 1.2}, {1.5, 2.4}, {3, 4.2}, {4.8, 6.6}, {7.5, 9.6}, {10.5, 12.9}, {14.1, 15}}}, "2222222"},
    {{{{1, 3}, {4, 6}, {8, 11}, {12, 16}, {18, 24}, {26, 32}, {36, 40}}}},
    {{{{1, 2}, {3, 5}, {6, 8}, {10, 12}, {14, 16}, {18, 20}, {23, 25}}}},
    {{{{5, 13}, {25, 50}, {60, 85}, {100, 120}, {135, 175}, {210, 230}, {275, 300}}}},
}};

static double Round(double value, int decimals) {
  const double unit = std::pow(10, decimals);
  return std::nearbyint(value * unit) / unit;
}

std::optional<size_t> AbilityState::LimitBreakOf(Ablity_type type) {
  const auto stat = std::ranges::find(kLimitBreaks, type, &LimitBreakStat::type);
  if (stat == kLimitBreaks.end()) return std::nullopt;
  return stat - kLimitBreaks.begin();
}

bool AbilityState::Get_Up_Check(Ablity_type type) {
  return (type >= Ablity_type::향상된능력치공격력 && type <= Ablity_type::향상된최종치명타피해량) ||
         (type >= Ablity_type::향상된능력치HP && type <= Ablity_type::모험가최종데미지);
}

AbilityState::AbilityState() {
  Ability_Apply_Number.SetEffect([this](const int& preset) { Ability_Apply(preset); });
  for (size_t i = 0; i < kLimitBreaks.size(); ++i) {
    Ability_한계돌파[i].SetEffect([this, i](double& value) {
      value = std::clamp(value, 0.0, std::max(Get_Ability_한계돌파_Max(i), 0.0));
      value = kLimitBreaks[i].whole ? std::trunc(value) : Round(static_cast<float>(value), 2);
    });
  }
}

void AbilityState::Ability_Apply(int Number) const {
  CalculateManager& slots = Game().Of<CalculateManager>();
  for (size_t type = 1; type <= kDraws.size(); ++type) slots.Ablities_Setting(Ablity_type(type), 0);
  const Lines& lines = Get_Ablity(Number);
  for (const Ablity_Struct& line : lines) {
    slots.Ablities_Setting(line.Ablity_Type, AppliedValue(line, &line != &lines.back()));
  }
}

// The statue raises the merits of the same stats whose limit can be broken.
double AbilityState::AppliedValue(const Ablity_Struct& line, bool merit) {
  if (!merit || !LimitBreakOf(line.Ablity_Type)) return line.Value__;
  const float statue = static_cast<float>(Game().Of<StatueState>().조각상_능력치(3)) / 100;
  return line.Value__ + line.Value__ * statue;
}

double AbilityState::한계돌파각성조건(Ablity_type type, int stage) {
  constexpr std::array<int, 7> kTimes = {1, 10, 21, 42, 63, 84, 105};
  // The unit is the lowest draw of the best grade, and a third of it for the stats that the presets give in plenty.
  const double lowest = kDraws.at(static_cast<size_t>(type) - 1).ranges.back().low;
  // Rounded as the levels are, or one that shows the very number could fall short of it by the last bit.
  return Round(kTimes.at(stage) * Round(Get_Up_Check(type) ? lowest : lowest / 3, 2), 2);
}

int AbilityState::현재내각성가져오기() const {
  static const auto kConditions = [] {
    std::array<std::array<double, 22>, 7> conditions;
    for (int stage = 0; stage < 7; ++stage) {
      for (size_t i = 0; i < 22; ++i) conditions[stage][i] = 한계돌파각성조건(kLimitBreaks[i].type, stage);
    }
    return conditions;
  }();
  int stage = 0;
  while (stage < kLastStage && std::ranges::equal(Ability_한계돌파, kConditions[stage + 1], std::greater_equal()))
    ++stage;
  return stage;
}

double AbilityState::Ability_한계돌파_적용(Ablity_type type) const {
  constexpr std::array<std::array<int, 7>, 3> kBonuses = {
      {{0, 40, 85, 140, 225, 320, 455}, {0, 18, 25, 35, 45, 60, 75}, {0, 125, 265, 415, 625, 860, 1110}}};
  const std::optional<size_t> stat = LimitBreakOf(type);
  if (!stat) return 0;
  const double level = Ability_한계돌파[*stat];
  if (level == 0) return 0;
  const double bonus = kBonuses[std::to_underlying(kLimitBreaks[*stat].bonus)][현재내각성가져오기()] *
                       static_cast<double>(BonusTimes(Ability_transcendence));
  const double applied = level + level * bonus / 100;
  return type == Ablity_type::치명타피해량 ? std::trunc(applied) : applied;
}

double AbilityState::GetAbilty_Result(Ablity_Rate rate, Ablity_type type, bool merit) {
  const auto row = static_cast<size_t>(type) - 1, grade = static_cast<size_t>(rate);
  if (row >= kDraws.size() || grade >= kDraws[row].ranges.size()) return 0;
  const auto [low, high] = kDraws[row].ranges[grade];
  const int decimals = kDraws[row].decimals[grade] - '0';
  const double value = decimals == 0
                           ? engine::Chance("abilities").Range(static_cast<int>(low), static_cast<int>(high) + 1)
                           : Round(engine::Chance("abilities").Range(low, high), decimals);
  return merit ? value : -value;
}

double HighestLine(Ablity_type type) {
  const auto row = static_cast<size_t>(type) - 1;
  return row < kDraws.size() ? std::ceil(kDraws[row].ranges.back().high) : 0;  // a draw may be rounded up
}

void AbilityState::Ability_Re_Balance_Func(int preset) {
  if (Ability_Re_Balance || Ability_Rate < Ablity_Rate::SS) return;
  Lines& lines = ability_List.at(preset - 1);
  for (Ablity_Struct& line : lines) {
    if (LimitBreakOf(line.Ablity_Type)) {
      line.Value__ = GetAbilty_Result(line.ablity_Rate, line.Ablity_Type, &line != &lines.back());
    }
  }
}
