#include "game_test.h"
#include "growth/armour/armour_state.h"
#include "guild/battle/battle_rules.h"
#include "guild/contents/guild_contents.h"
#include "guild/contents/war_score.h"
#include "guild/membership/guild_buffs.h"
#include "modes/challenges/challenge_stage.h"
#include "player/stats/calculate_manager.h"
#include "server/charts/curves.h"

using namespace engine;

namespace {

using GuildRules = GameTest;

// Each word is a member: attack type (P, M), element (f, w, e, a) and arcana grade (0 to 3).
std::vector<GuildMemberData> Side(std::string_view words) {
  std::vector<GuildMemberData> side;
  for (const auto word : std::views::split(words, ' ')) {
    side.push_back({.Level = 1000,
                    .AttackType = word[0] == 'M' ? AttackType::Magic : AttackType::Physics,
                    .PropertyType = static_cast<Property_Type>(1 + std::string_view("fwea").find(word[1])),
                    .ArcanaGrade = static_cast<아르카나::카드등급>(word[2] - '0'),
                    .WeaponLevel = 10});
  }
  return side;
}

TEST_F(GuildRules, AGroupEarnsTheFirstSynergyOfEachRule) {
  for (const auto& [members, earned] :
       {std::pair{"Pf0 Pf0 Pf0 Pf0 Pw0", "PhysicalAttack100 BonusAttack20 Attack60 "},
        {"Mw1 Mw1 Mw1 Mw1 Pf0", "MagicAttack80 Hp25 Attack80 "},
        {"Pf3 Pw3 Pe3 Ma3 Mf0", "Attack120 FinalAttack30 Attack120 "},
        {"Mf0 Mf0 Mf0 Mw1 Mw1 Pe2 Pe2 Pe2 Pe2", "MagicAttack100 - - PhysicalAttack80 DamageReduction15 Attack100 "}}) {
    std::string told;
    for (const SynergyData* synergy : GetSynergyDatas(Side(members))) {
      told += synergy ? EnumName(synergy->type) + std::to_string(synergy->SynergyValue) + " " : "- ";
    }
    EXPECT_EQ(told, earned);
  }
}

TEST_F(GuildRules, SynergiesRaiseAFighterAndEveryHitCounts) {
  const auto side = Side("Mw0 Mw0 Mw0 Mw0 Mw0 Pe1 Pe1 Pe2 Me2 Mf3");
  const auto synergies = GetSynergyDatas(side);
  EXPECT_EQ(BaseStatDatas(side[0], synergies).Attack, 100 + 60 + 120 + 100);
  EXPECT_EQ(BaseStatDatas(side[5], synergies).Attack, 100 + 60 + 120);
  for (const auto& [attack, taken] : {std::pair{1000, 850}, {50, 125}, {5000, 1125}}) {
    BaseStatDatas fighter(side[0], synergies);
    EXPECT_EQ(fighter.GetDamage(attack), taken);
    EXPECT_EQ(fighter.Hp, 1250 - taken);
  }
  BaseStatDatas nobody({}, {});
  EXPECT_EQ(nobody.Hp, 1);
  EXPECT_EQ(nobody.GetDamage(0), 1);

  const auto fiery = Side("Pf0 Pf0 Pf0 Pf0 Pf0");
  const BaseStatDatas lucky(fiery[0], GetSynergyDatas(fiery));
  EXPECT_NEAR(std::ranges::count_if(std::views::iota(0, 1000), [&](int) { return lucky.RollBonusAttack(); }), 200, 50);
}

TEST_F(GuildRules, ComputerMembersFillALineUp) {
  game.Of<ArmourState>().Armor_Count[std::to_underlying(방어구종류::방패)] = 100;
  GuildDatas guild{"Owls", "id", {{.NickName = "AI-Lover", .Indate = "1", .Level = 101, .PetLevels = 4}}};
  guild.AddAiDatas();
  const auto side = guild.GetSortedGuildMemberDatas({"Gone", "AI-Lover", "AI-Lover"});
  ASSERT_EQ(side.size(), 20u);
  EXPECT_EQ(side[1].Level, 101);
  for (const size_t place : {0, 2, 19}) {
    EXPECT_EQ(side[place].NickName, "AI-" + std::to_string(place + 1));
    EXPECT_EQ(side[place].Level, 20);
    EXPECT_EQ(side[place].PetLevels, 0);
  }
  const GuildDatas computers = guild.GetAiDatas();
  EXPECT_EQ(computers.GetSortedGuildMemberDatas({}).back().Level, 20);
  std::set<std::tuple<int, int, int>> looks;
  for (const GuildDatas* each : {&std::as_const(guild), &computers}) {
    for (const GuildMemberData& member : each->GetSortedGuildMemberDatas({})) {
      const Current_Costume& worn = member.CostumeData.costume;
      looks.emplace(worn.Hair_Num, worn.Top_Num, worn.Bottom_Num);
      EXPECT_EQ(member.CostumeData.armour.shield ? 1 : 0, member.IsComputer() ? 1 : 0) << "as far as the player";
    }
  }
  EXPECT_EQ(looks.size(), 40u) << "no two look alike";

  std::string elements;
  for (int sword = 1; sword <= 36; ++sword)
    elements += std::to_string(std::to_underlying(SwordsmanshipToPropertyType(sword)));
  EXPECT_EQ(elements, "142332142134423112432431243112344311");
}

TEST_F(GuildRules, ARollSpendsAllItsPointsAndShowsThemAgain) {
  std::set<Guild_Add_Buff> kinds;
  for (int points = 5; points < 200; ++points) {
    int shown = 0;
    for (const Add_Buff_srt& option : RollGuildOptions(points)) {
      EXPECT_GE(PointsOf(option), 1);
      shown += PointsOf(option);
      kinds.insert(option.guild_Add_Buff);
    }
    EXPECT_EQ(shown, points);
  }
  EXPECT_EQ(kinds.size(), 16u);
}

TEST_F(GuildRules, TheWeekTurnsOnMondayAtNine) {
  const auto march = [](int day, int hour, int minute = 0) { return ServerTime(2026, 3, day, hour, minute); };
  for (const auto& [now, open, end] : {std::tuple{march(2, 8, 59), false, march(2, 9)},
                                       {march(2, 9), true, march(9, 9)},
                                       {march(7, 23, 59), true, march(9, 9)},
                                       {march(8, 23), false, march(9, 9)}}) {
    game.Of<GameClock>().time = now;
    EXPECT_EQ(GuildContentsAreOpen(), open) << now.ToText();
    EXPECT_EQ(Buff_Add_End_Time(), end) << now.ToText();
  }
}

TEST_F(GuildRules, TheRaidScoresByDigits) {
  for (const auto& [digits, buff, score] :
       {std::tuple{1u, 0, 1}, {41, 0, 14}, {42, 0, 15}, {700, 0, 201}, {114, 2, 49}, {117, 2, 52}}) {
    Info_Guild guild;
    guild.GuildBuff_Index = buff;
    GuildBuff_Apply(&guild);
    EXPECT_EQ(Result_Score(Power(10, digits - 1)), score) << digits;
  }
}

TEST_F(GuildRules, TheWarScoresKillsAndWaves) {
  using enum WarScore::Type;
  const std::tuple<WarScore, WarScore::Type, int64_t> cases[]{
      {{}, 일반, 11},
      {{.몬스터처치시추가점수 = 50}, 대형, 160},
      {{.Score = 100}, 황금, 166},
      {{.step = 12, .MonsterCount = 19, .웨이브보너스배수 = 1}, 일반, 30 + 2640},
      {{.Score = 8'000'000'000'000'000'000}, 황금, std::numeric_limits<int64_t>::max()}};
  for (auto [count, type, score] : cases) {
    count.Update_RemoveCount(type);
    EXPECT_EQ(count.Score, score);
  }

  WarScore buffed;
  for (int i = 0; i < 2; ++i) buffed.Set_RandomSkill(특수버프::황금몬스터등장확률);
  std::map<WarScore::Type, int> came;
  for (int i = 0; i < 4000; ++i) ++came[buffed.Get_RandomUnit()];
  EXPECT_NEAR(came[황금], 400, 60);
  EXPECT_NEAR(came[대형], 360, 60);
}

TEST_F(GuildRules, NoWarMonsterStallsAHeroOfTheRecommendedStage) {
  SignIn();
  for (int step = 1; const SwordsmanMonster_Struct& row : game.Of<ChallengeStage>().GuildWarMonsters) {
    const WarStep rules = GuildWarMonster_Hp_Rate(step++);
    EXPECT_LT(row.Hp * TruncateBig(std::pow(rules.Rate, 49)), curves::HealthForHits(rules.stage, 5)) << step;
  }
}

}  // namespace
