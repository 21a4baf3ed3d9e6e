#include "game_test.h"
#include "growth/abilities/ability_rolls.h"
#include "growth/abilities/ability_state.h"
#include "growth/armour/armour_piece.h"
#include "growth/armour/armour_state.h"
#include "growth/manuals/specific_sword_info.h"
#include "growth/passives/passive_nodes.h"
#include "modes/mine/gem_groups.h"
#include "modes/mine/gems.h"
#include "modes/mine/mine_state.h"
#include "player/stats/all_slots.h"
#include "stand/scripted_game.h"

namespace {

// A feature fills its slots at two places: where something changes, and after the load. The late player's first visit
// raises something in nearly every feature.
TEST(SlotsTest, WhatPlayHasFilledIsWhatALoadFills) {
  ScriptedGame player({}, ScriptedGame::Pace::NeverStops, PlayerKind::Late);
  player.knows_the_game = true;
  const StatSlots at_first = AllSlots();
  player.PlayUntil(10);
  const StatSlots played = AllSlots();
  ASSERT_NE(played, at_first);
  player.Restart();
  EXPECT_EQ(ChangedSince(played), std::set<std::string_view>());
}

struct FilledSlotsTest : GameTest {
  void ExpectTheSameAfterARestart() {
    const StatSlots before = AllSlots();
    Save();
    Restart();
    EXPECT_EQ(ChangedSince(before), std::set<std::string_view>());
  }
};

// A preset holds five of them, so no one player shows them all.
TEST_F(FilledSlotsTest, EachTypeOfAbilityHasASlotOfItsOwn) {
  SignIn(PlayerKind::Late);
  game.Of<AbilityState>().ability_List[1] = {};
  ASSERT_TRUE(ApplyPreset(2).Run());
  const StatSlots without = AllSlots();
  std::set<std::string_view> all;
  for (size_t next = 1; next < engine::EnumCount<Ablity_type>();) {
    AbilityState::Lines& lines = game.Of<AbilityState>().ability_List[1];
    for (Ablity_Struct& line : lines) {
      const auto type = static_cast<Ablity_type>(next++);
      line = {type, Ablity_Rate::SS, AbilityState::GetAbilty_Result(Ablity_Rate::SS, type, &line != &lines.back())};
    }
    ASSERT_TRUE(ApplyPreset(2).Run());
    all.merge(ChangedSince(without));
    ExpectTheSameAfterARestart();
  }
  EXPECT_EQ(all.size(), engine::EnumCount<Ablity_type>() - 1) << "one is none";
}

// They are in none of his rows: each start asks the service.
TEST_F(FilledSlotsTest, TheGuildFillsItsSlotsAtEveryStart) {
  SignIn(PlayerKind::Late);
  const StatSlots with_guild = AllSlots();
  game.Of<CalculateManager>().Guild_Add_Buff_Setting({});
  EXPECT_NE(AllSlots(), with_guild);
  Restart();
  EXPECT_EQ(ChangedSince(with_guild), std::set<std::string_view>());
}

TEST_F(FilledSlotsTest, AllArmourTraitsAndPassivesFillTheirs) {
  SignIn();
  StatSlots before = AllSlots();
  const auto expect_more = [&](const std::string& of) {
    EXPECT_FALSE(ChangedSince(before).empty()) << of;
    before = AllSlots();
  };
  for (const ArmorPiece& piece : ArmorPiece::All()) {
    piece.Level() = ArmourState::kMostLevel;
    expect_more("a level of " + piece.Name());
    piece.Stars() = ArmourState::kMostReinforce;
    expect_more("a star of " + piece.Name());
    piece.Transcendence() = ArmorTranscendence::LimitTranscendenceLevel;
    expect_more("the transcendence of " + piece.Name());
  }
  for (const auto node : Specific_SwordInfo::Nodes()) {
    game.Of<Specific_SwordInfo>().AddSkillLevel(node, 10);
    expect_more("a trait");
  }
  for (const PassiveNode& node : PassiveNode::All()) {
    node.Level() = node.maxCount;
    expect_more("a passive");
  }
  ExpectTheSameAfterARestart();
}

TEST_F(FilledSlotsTest, AFusionThatCompletesTheGemsFillsTwoForEachGroup) {
  SignIn();
  const StatSlots before = AllSlots();
  game.Of<MineState>().Mine_Crystal_Count_List.fill(kGemsAFusion);
  game.Of<MineState>().Mine_Crystal_Complete_List[0] = true;  // the lowest, which no fusion gives
  GameManager::Get_Reword({kFusionFee});
  ASSERT_TRUE(All_Synthesis());
  EXPECT_EQ(ChangedSince(before).size(), 2 * kGemGroups);
  ExpectTheSameAfterARestart();
}

}  // namespace
