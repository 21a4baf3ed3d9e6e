// What growth records give to the formulas of the stat calculator.
#include <gtest/gtest.h>

#include "growth/abilities/ability_state.h"
#include "growth/mercenaries/mercenary_state.h"
#include "growth/relics/statues/statue_state.h"
#include "modes/challenges/challenge_stage.h"
#include "shell/game_manager.h"

namespace {

TEST(LimitBreak, LevelsRaiseThemselvesByStage) {
  AbilityState abilities;
  for (auto& addition : abilities.암시장_Add) addition = 10'000'000;
  const auto reach = [&](int stage) {
    for (size_t i = 0; i < abilities.Ability_한계돌파.size(); ++i) {
      abilities.Ability_한계돌파[i] =
          std::ceil(AbilityState::한계돌파각성조건(AbilityState::kLimitBreaks[i].type, stage));
    }
  };
  EXPECT_EQ(AbilityState::한계돌파각성조건(Ablity_type::능력치공격력, 1), 2066.7);
  EXPECT_EQ(AbilityState::한계돌파각성조건(Ablity_type::향상된최종공격력, 1), 54);

  reach(3);
  abilities.Ability_transcendence = 1;
  EXPECT_EQ(abilities.현재내각성가져오기(), 3);
  // 420 % of bonus on the standard stats, 105 % on health, 1245 % on the enhanced ones
  for (const auto& [type, factor] :
       {std::pair{Ablity_type::최종공격력, 5.2}, {Ablity_type::최종HP, 2.05}, {Ablity_type::향상된최종공격력, 13.45}}) {
    const auto stat = std::ranges::find(AbilityState::kLimitBreaks, type, &AbilityState::LimitBreakStat::type);
    const double level = abilities.Ability_한계돌파[stat - AbilityState::kLimitBreaks.begin()];
    EXPECT_DOUBLE_EQ(abilities.Ability_한계돌파_적용(type), level * factor);
  }
  abilities.Ability_한계돌파[21] = 0;
  EXPECT_EQ(abilities.현재내각성가져오기(), 0) << "every stat counts";
  reach(6);
  EXPECT_EQ(abilities.현재내각성가져오기(), 6);
}

TEST(Statues, StepsAddUpInThreeCycles) {
  constexpr int kTotals[6][3] = {{150, 300, 450},   {495, 990, 2475}, {780, 1560, 2340},
                                 {999, 1998, 6993}, {150, 300, 450},  {402, 804, 1206}};
  for (int statue = 1; statue <= 6; ++statue) {
    for (int cycle = 0; cycle < 3; ++cycle) {
      EXPECT_EQ(StatueState::조각상_능력치(statue, 12 * (cycle + 1)), kTotals[statue - 1][cycle]) << statue;
    }
    EXPECT_EQ(StatueState::조각상_능력치(statue, 0), 0);
    EXPECT_EQ(StatueState::조각상_능력치(statue, 99), kTotals[statue - 1][2]);
  }
}

TEST(Mercenaries, TraitsOfTheTranscendedHold) {
  MercenaryState mercenaries;
  mercenaries.초월_용병정보[2] = {.SP_Level = {5, 5, 2}};
  EXPECT_EQ(mercenaries.용병_보유지속효과(SoldierType::리디), 15 * 12);
  EXPECT_EQ(mercenaries.용병_보유지속효과(SoldierType::없음), 0);
  EXPECT_EQ(mercenaries.용병_보유지속효과(SoldierType::미카), 0);
}

TEST(TeacherBuff, FollowsTheFloor) {
  GameManager game;
  struct Floor {
    int floor;
    const char* pure;
    int boss, adventurer;
  };
  for (const auto& [floor, pure, boss, adventurer] : {Floor{0, "0", 0, 0},
                                                      {3, "110000000000000", 0, 0},
                                                      {13, "25000000000000000000000000", 60, 0},
                                                      {28, "100000000000000000000000000000", 300, 440},
                                                      {39, "4500000000000000000000000000000", 300, 1000},
                                                      {40, "5000000000000000000000000000000", 300, 1100},
                                                      {41, "5000000000000000000000000000000", 300, 1150}}) {
    ChallengeStage& stage = game.Of<ChallengeStage>();
    stage.Teacher_Floor = floor;
    const auto buff = stage.Teacher_Get_Buff();
    EXPECT_EQ(buff.PureDamage.str(), pure) << floor;
    EXPECT_EQ(buff.BossDamage, boss) << floor;
    EXPECT_EQ(buff.모험가보스데미지, adventurer) << floor;
  }
}

}  // namespace
