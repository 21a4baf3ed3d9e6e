#include "game_test.h"
#include "growth/abilities/ability_state.h"
#include "growth/arcana/artifact.h"
#include "growth/manuals/awakening_sword_info.h"
#include "growth/mercenaries/mercenary_state.h"
#include "growth/relics/relics.h"
#include "growth/relics/statues/statue_state.h"
#include "player/stats/stat_slot.h"

namespace {

using GrowthRules = GameTest;

TEST_F(GrowthRules, TheRelicMenuAdvancesOnlyWithTheLastPointOfEachStep) {
  Relics& relics = game.Of<Relics>();
  const auto fill = [](auto& points, int count) { std::ranges::fill(points, count); };
  fill(relics.Item[9], 1500);
  fill(relics.Astana_find, 2000);
  fill(relics.Laurasia_find, 4000);
  fill(relics.Pandea_find, 6000);
  for (size_t i = 0; i < 16; ++i) relics.New_find.Levels[i] = i < 4 ? 10 : 5;
  for (auto& item : relics.NewSmeltery.Items) item.Current_progress = "OOOOOOOOOO";
  EXPECT_EQ(relics.Relics_Process_Check(), 4);

  relics.New_find.Open[3] = relics.New_find.Open[4] = true;
  EXPECT_EQ(relics.Get_New_find_MaxCount(), 2);
  relics.NewSmeltery.Items[14].Current_progress = "OOOOXOOOOO";
  EXPECT_EQ(relics.Relics_Process_Check(), 3);
  for (const auto& [points, step] :
       {std::pair{&relics.New_find.Levels[3], 2}, {&relics.Laurasia_find[4], 1}, {&relics.Item[9][2], 0}}) {
    --*points;
    EXPECT_EQ(relics.Relics_Process_Check(), step);
  }
  EXPECT_EQ(relics.Get_New_find_MaxCount(), 1);
}

TEST_F(GrowthRules, BottlesAndRunesNeedBothOfTheirHalves) {
  Relics& relics = game.Of<Relics>();
  for (auto& bottle : relics.Improved_Soulbowl_Items) bottle = {.UnSeal_Rate = 100, .Soul_Infusion = 100};
  EXPECT_TRUE(relics.Improved_Soulbowl_CompleteCheck());
  relics.Improved_Soulbowl_Items[7].Soul_Infusion = 99;
  EXPECT_FALSE(relics.Improved_Soulbowl_CompleteCheck());

  std::ranges::fill(relics.Rune.조각, 10);
  EXPECT_FALSE(relics.Rune_Complete_Check());
  std::ranges::fill(relics.Rune.아이템, true);
  EXPECT_TRUE(relics.Rune_Complete_Check());
  relics.Rune.조각[15] = 9;
  EXPECT_FALSE(relics.Rune_Complete_Check());
}

TEST_F(GrowthRules, PassivesAreNeverMastered) {
  Awakening_SwordInfo& arts = game.Of<Awakening_SwordInfo>();
  arts.강화개수(Awakening_Kind::섬격, Awakening_Level::Lv4) = 10;
  arts.강화개수(Awakening_Kind::폭검, Awakening_Level::Lv4) = 10;
  arts.강화개수(Awakening_Kind::연격, Awakening_Level::Lv4) = 9;
  arts.강화개수(Awakening_Kind::진보, Awakening_Level::Lv1) = 5;
  EXPECT_EQ(arts.Condition_마스터개수(Awakening_Level::Lv4), 1);
  EXPECT_EQ(arts.Condition_마스터개수(Awakening_Level::Lv1), 1);
}

TEST_F(GrowthRules, AGlyphStaysDiscoveredWithoutCopies) {
  const auto& water = game.Of<Artifact>().Of(아티펙트::Kinds::물);
  for (const int count : {10, -10}) game.Of<Artifact>().Set_문양개수({아티펙트::Kinds::물, 2}, count);
  game.Of<Artifact>().Set_문양개수({아티펙트::Kinds::물, 3}, 0);
  EXPECT_TRUE(water.Open[2]);
  EXPECT_EQ(water.Counting[2], 0);
  EXPECT_FALSE(water.Open[3]);
}

TEST_F(GrowthRules, TheSchoolCountsAttributesOfItsLineUp) {
  EXPECT_EQ(MercenaryState::모든용병총효과(std::array{1, 0, 16, 99, 5}), (std::array{5, 1, 3}));
  for (const auto& [count, percent] : {std::pair{-1, 0}, {1, 0}, {2, 1}, {3, 1}, {4, 2}, {10, 34}}) {
    const auto effect = MercenaryState::용병훈련소_능력치효과(용병의뢰::능력치::지능, count);
    EXPECT_EQ(effect.효율, percent);
    EXPECT_TRUE(effect.내용.contains(">" + std::to_string(percent) + "%<")) << effect.내용;
  }
}

TEST_F(GrowthRules, WideSlotsTakeWhatNoIntOrFloatHolds) {
  FillSlot(&CalculateManager::newFinds_HP, 1000, 16'777'217);
  EXPECT_EQ(game.Of<CalculateManager>().newFinds_HP, 16'777'217'000);
  FillSlot(&CalculateManager::ability_Gold, 3, 0.1);
  EXPECT_EQ(game.Of<CalculateManager>().ability_Gold, 3 * 0.1);
  FillSlot(&CalculateManager::sword_Damage_Percent, 1000, 1e18);
  EXPECT_EQ(game.Of<CalculateManager>().sword_Damage_Percent, BigInteger("1000000000000000000000"));
}

TEST_F(GrowthRules, ThePresetInUseFollowsTheThirdStatueAndARestart) {
  using enum Ablity_type;
  SignIn();
  game.Of<AbilityState>().ability_List[1] = {
      {{능력치공격력, {}, 620}, {골드획득량, {}, 40}, {}, {}, {최종HP, {}, -25}}};
  game.Of<AbilityState>().Ability_Apply_Number = 2;
  EXPECT_EQ(game.Of<CalculateManager>().ability_Stat_Damage, 620);
  game.Of<StatueState>().Statue[2] = 12;
  EXPECT_NEAR(game.Of<CalculateManager>().ability_Stat_Damage, 5456, 0.01);
  Save();

  Restart();
  const CalculateManager& slots = game.Of<CalculateManager>();
  EXPECT_NEAR(slots.ability_Stat_Damage, 5456, 0.01);
  EXPECT_EQ(slots.ability_Gold, 40);
  EXPECT_EQ(slots.ability_Final_HP, -25);
  game.Of<AbilityState>().Ability_Apply_Number = 1;
  EXPECT_EQ(slots.ability_Stat_Damage, 0);
}

}  // namespace
