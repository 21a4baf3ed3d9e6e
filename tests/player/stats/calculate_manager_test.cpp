#include "player/stats/calculate_manager.h"

#include "battle/fixture.h"
#include "growth/abilities/ability_state.h"
#include "growth/relics/relics.h"
#include "growth/weapon/weapon.h"
#include "guild/guild_state.h"
#include "modes/challenges/challenge_stage.h"
#include "shell/game_manager.h"
#include "store/store.h"

namespace {

using C = CalculateManager;

class CalculateManagerTest : public testing::Test {
 protected:
  CalculateManagerTest() { NewGame(); }

  // Everything anew, and a weapon that changes nothing but doubles the attack.
  void NewGame() {
    game.reset();
    game.emplace();
    game->Of<Weapon>().weaponinfo_list = {{.attack = 200, .hp = 100}};
  }
  C& stats() { return game->Of<CalculateManager>(); }

  // `formula` fills slots and records of a new game, and gives a result.
  template <typename F>
  void Expect(const char* what, double expected, F formula) {
    NewGame();
    EXPECT_DOUBLE_EQ(static_cast<double>(formula(stats())), expected) << what;
  }

  std::optional<GameManager> game;
};

TEST_F(CalculateManagerTest, Attack) {
  Expect("all stages", 3750, [](C& s) {
    s.stat_Damage = 1000;
    s.stat_StatDamage = 50;
    s.smeltery_Final_Damage = 25;
    s.base_minimum_Damage = s.base_maximum_Damage = 100;
    return s.Get_Damage_Cal(false, true);
  });
  struct Roll {
    float minimum, maximum;
    int times;
  };
  for (const auto& [minimum, maximum, times] : {Roll{150, 190, 1}, {250, 250, 2}, {0, 50, 1}, {900, 300, 3}}) {
    Expect("the roll counts in whole multiples", 200 * times, [&](C& s) {
      s.stat_Damage = 100;
      s.base_minimum_Damage = minimum, s.base_maximum_Damage = maximum;
      return s.Get_Damage_Cal(false, false);
    });
  }
  Expect("a weapon below 100", 0, [&](C& s) {
    s.stat_Damage = 1000;
    game->Of<Weapon>().weaponinfo_list[0].attack = 99;
    return s.Get_Damage(false, false);
  });
  Expect("the teacher's gift for the hero", 2e11, [&](C& s) {
    game->Of<ChallengeStage>().Teacher_Floor = 1;
    return s.Get_Damage(false, true);
  });
  Expect("no teacher's gift for mercenaries", 0, [&](C& s) {
    game->Of<ChallengeStage>().Teacher_Floor = 1;
    return s.Get_Damage(true, true);
  });
  Expect("0.7 % in single precision is 69 hundredths", 10069, [](C& s) {
    s.stat_SoulDamage = 10000;
    s.awakened_sealSoul_SoulDamage_Up = 0.7f;
    return s.종합영혼공격력_Cal();
  });
  Expect("0.7 % of job attack is multiplied in single precision", 10070, [](C& s) {
    s.stat_Job_Damage = 10000;
    s.corrosion_SealSoul_향상된전직공격력 = 0.7f;
    return s.종합전직공격력_Cal();
  });
  Expect("later soul stages raise the percentage", 2000, [](C& s) {
    s.stat_SoulDamage = 1000;
    s.offering_SoulDamage_Up = 50;
    s.playerStat_Final_SoulDamage_Up = 100;
    return s.종합영혼공격력_Cal();
  });
  Expect("the total weapon attack isn't divided by 100", 201, [](C& s) {
    s.specificity_스테이터스_1단계_순수무기공격력합 = 199;
    return s.종합무기공격력_Cal();
  });
}

using TeachersGift = BattleTest;
TEST_F(TeachersGift, IsNotForTheMainStage) {
  game.Of<ChallengeStage>().Teacher_Floor = 1;
  EXPECT_GT(stats.Get_Damage(false, true), stats.Get_Damage(false, false));
  Enter("MainScene");
  EXPECT_EQ(stats.Get_Damage(false, true), stats.Get_Damage(false, false));
}

TEST_F(CalculateManagerTest, CriticalAndSkillDamage) {
  Expect("nothing", 100, [](C& s) { return s.Get_Critical_Damage_Cal(); });
  Expect("the final stage counts whole percents", 1120, [](C& s) {
    s.stat_Critical_Dmg = 900;
    s.passive_Final_Critical_Dmg = 12.9f;
    return s.Get_Critical_Damage_Cal();
  });
  Expect("the current stage counts hundredths", 11290, [](C& s) {
    s.stat_Critical_Dmg = 9900;
    s._스승의지혜_현재치명타피해량 = 12.9;
    return s.Get_Critical_Damage_Cal();
  });
  for (const auto& [offerings, expected] : {std::pair{99, 10}, {100, 15}, {2000, 70}}) {
    Expect("milestones of offerings", expected, [&](C& s) {
      s.history_Critical_Dmg = 10;
      game->Of<Relics>().Offering_num[0] = offerings;
      return s.History_Critical_Dmg_Synergy();
    });
  }
  Expect("mercenaries have a quarter of a skill", 200, [](C& s) {
    s.jobSKill_Physical_2_3_Skilled_Critical_Dmg = 3;
    return s.Get_Skilled_Physical_Critical_Damage_Cal(false);
  });
  Expect("magic lends at most half of the physical damage", 150, [](C& s) {
    s.jobSKill_Physical_1_1_Damage = 100;
    s.jobSKill_Magic_1_1_Magic_Damage = 1;
    return s.Get_Physical_Damage(true);
  });
  Expect("magic lends half of the skilled bonus attack", 300, [](C& s) {
    s.relics_6_bonusAttack_Damage = 10000;
    return s.Get_Skilled_Physical_Bonus_Damage_Cal(true);
  });
  Expect("skills lend to the magic bonus attack", 13000, [](C& s) {
    s.relics_6_bonusAttack_Damage = 10000;
    return s.Get_Magic_BonusAttack_Damage(true);
  });
  for (const auto& [hero, expected] : {std::pair{true, 165}, {false, 110}}) {
    Expect("boss attack", expected, [&](C& s) {
      s.specificSword_보스공격력증가 = 100;
      s._비급각성_점수확장시_모험가보스공격력 = 50;
      s.specificSword_최종보스공격력증가 = 10;
      return s.종합보스공격력_Cal(hero);
    });
  }
}

TEST_F(CalculateManagerTest, HealthAndArmour) {
  struct Health {
    int64_t flat;
    int weapon, final, expected;
  };
  for (const auto& [flat, weapon, final, expected] :
       {Health{0, 0, 0, 10}, {1000, 100, 0, 1000}, {1000, 150, 0, 1500}, {1000, 100, 150, 2500}, {-9, 300, 0, 30}}) {
    Expect("health", expected, [&](C& s) {
      s.stat_HP = flat;
      s.sealSoul_FinalHP = final;
      game->Of<Weapon>().weaponinfo_list[0].hp = weapon;
      return s.Get_HP();
    });
  }
  Expect("evasion", 0.5, [](C& s) {
    s.relics_9_Evasionrate = 800;
    return s.Get_Evasionrate();
  });
  NewGame();
  stats().smeltery_ArmorDown = 20;
  stats().smeltery_MagicArmorDown = 4;
  EXPECT_EQ(stats().Get_Armor_Down(), 30);
  EXPECT_EQ(stats().Get_MagicArmor_Down(), 6);
}

TEST_F(CalculateManagerTest, Gains) {
  EXPECT_EQ(stats().Get_Gold(123, false), 123);
  EXPECT_EQ(stats().Get_Platinum(199, false), 1);
  EXPECT_EQ(stats().Get_Exp(150, false, false), 150);
  stats().smeltery_Stage_Gold = 150;
  EXPECT_EQ(stats().Get_Gold(100, false), 250);
  EXPECT_EQ(stats().Get_Platinum(1000, false), 20) << "only whole hundreds count for platinum";
  stats().executor_Lv3_Gold = 50;
  EXPECT_EQ(stats().Get_Gold(100, true), 375);
  EXPECT_EQ(stats().Get_Platinum(10000, true), 220) << "an execution's gold counts a fifth for platinum";
  stats().specificity_익시큐터_4단계_최종경험치증가 = 10;
  game->Of<Store>().ExpBoost_Package = true;
  EXPECT_EQ(stats().Get_Exp(150, false, true), 330);

  for (const auto& [sum, chance] : {std::pair{130, 100}, {-1, 0}, {7, 7}}) {
    stats().guild_Sninel_2 = sum;
    EXPECT_EQ(stats().Get_Spinel_2(), chance);
  }
  for (const auto& [floor, chance] : {std::pair{9, 0.0f}, {19, 2.0f}, {20, 2.5f}}) {
    game->Of<ChallengeStage>().Teacher_Floor = floor;
    EXPECT_EQ(stats().Get_지혜의책(), chance) << floor;
  }
}

TEST_F(CalculateManagerTest, WritersOfSlots) {
  stats().Ablities_Setting(Ablity_type::능력치공격력, 20);
  stats().Ablities_Setting(Ablity_type::능력치공격력, 30.5);
  EXPECT_EQ(stats().ability_Stat_Damage, 30.5);
  stats().Ablities_Setting(Ablity_type::광산입구피해량, 12.9);
  EXPECT_EQ(stats().ability_Mine_Damage, 12);

  stats().guild_powder = 3;
  stats().Guild_Add_Buff_Setting({{{Guild_Add_Buff::골드획득량, 2.5}, {Guild_Add_Buff::골드획득량_플러스, 2.6}}});
  EXPECT_EQ(stats().guild_Gold, 5);
  EXPECT_EQ(stats().guild_powder, 0);
}

TEST_F(CalculateManagerTest, HotTimeAddsHalf) {
  game->Of<GameClock>().is_hot_time = true;
  EXPECT_EQ(stats().Get_Gold(3, false), 4);
  EXPECT_EQ(stats().Get_Exp(150, false, false), 225);
  EXPECT_EQ(stats().Get_Exp(150, true, false), 150);
}

TEST(CrystalPolishing, Levels) {
  for (const auto& [level, total, stone] : {std::array{-1, 0, -7},
                                            {12, 400, 84},
                                            {20, 1200, 140},
                                            {27, 9000, 189},
                                            {28, 13000, 196},
                                            {50, 13000, 350},
                                            {51, 13000, 510},
                                            {101, 13000, 1515}}) {
    EXPECT_EQ(C::크리스탈세공_총데미지_Calc(level), total) << level;
    EXPECT_EQ(C::크리스탈세공_초월된능력치공격력_Calc(level), stone) << level;
  }
  EXPECT_EQ(C::비급각성_점수확장시_모험가보스공격력_Calc(39), 390);
  EXPECT_EQ(C::비급각성_점수확장시_모험가보스공격력_Calc(41), 500);
}

// What the game asks for: a slot that changes none of it reaches no formula.
std::vector<double> Results(const C& s) {
  std::vector<double> results;
  const auto add = [&](const auto&... values) { (results.push_back(static_cast<double>(values)), ...); };
  add(s.Get_Damage(false, false), s.Get_Minimum(), s.Get_Maximum(), s.Get_Critical_Damage_Cal(), s.Get_Critical_Rate(),
      s.Get_Sword_Damage_Count(), s.Get_Sword_Damage_Percent(), s.Get_Fast_Sword_Damage_Percent(), s.Get_Sword_Speed());
  for (const bool adventurer : {false, true}) {
    add(s.Get_Physical_Damage(adventurer), s.Get_Skilled_Physical_Critical_Damage_Cal(adventurer),
        s.Get_Skilled_Physical_Bonus_Damage_Cal(adventurer), s.종합보스공격력_Cal(adventurer));
  }
  add(s.Get_Awaked_Physical_Critical_Damage_Cal(), s.Base_Get_Magic_Damage(), s.Get_Magic_Critical_Damage_Cal(),
      s.Get_Skilled_Magic_Critical_Damage_Cal(), s.Get_BonusAttack_Damage(), s.Base_Get_Magic_BonusAttack_Damage(),
      s.Get_Magic_BonusAttack_Percent());
  add(s.종합스테이지피해량(), s.황금동굴피해량_Cal(), s.광산입구피해량_Cal(), s.모험가최종데미지_Cal(),
      s.Get_Armor_Down(), s.Get_MagicArmor_Down());
  add(s.Get_HP(), s.Get_Armor(), s.Get_MagicArmor(), s.Get_Evasionrate(), s.받는피해경감());
  add(s.Get_Gold(1000000, true), s.Get_Exp(1000000, false, true), s.Get_Add_Property_Exp());
  add(s.Get_Spinel(), s.Get_Spinel_2(), s.Executor_Add_Spinel(), s.Get_CoverStone(), s.Get_CoverStone_Two(),
      s.Get_CoverStone_Three(), s.Get_SoulStone_2(), s.Get_SoulStone_3(), s.Get_SoulStone_4(), s.Get_SoulStone_5(),
      s.Get_Pouder(), s.Get_SwordPaper(), s.Get_Offering(), s.Get_SoldierMark(), s.Get_Crystal(), s.Get_Crystal_Count(),
      s.Get_Ether(), s.Get_익시큐터처치시미지크리스탈획득확률(), s.일일황금상자증가());
  return results;
}

TEST_F(CalculateManagerTest, EverySlotCounts) {
  std::set<std::string_view> direct;
#define SLOT(type, name)
#define DIRECT_SLOT(type, name) direct.insert(#name);
#include "player/stats/stat_slots.inc"
  // The stages multiply each other, so nothing may be 0.
  stats().VisitSlots([](std::string_view, auto& slot) { slot = 3; });
  const std::vector<double> before = Results(stats());
  stats().VisitSlots([&](std::string_view name, auto& slot) {
    slot = 1000;
    EXPECT_EQ(Results(stats()) != before, !direct.contains(name)) << name;
    slot = 3;
  });
}

}  // namespace
