#include "game_test.h"
#include "growth/abilities/ability_rolls.h"
#include "growth/abilities/ability_state.h"
#include "growth/armour/armour_piece.h"
#include "growth/armour/armour_state.h"
#include "growth/manuals/specific_sword_info.h"
#include "growth/passives/passive_nodes.h"
#include "modes/mine/gems.h"
#include "modes/mine/mine_state.h"
#include "player/stats/calculate_manager.h"
#include "server/data_manager.h"
#include "stand/scripted_game.h"

namespace {

std::map<std::string_view, std::string> Slots() {
  std::map<std::string_view, std::string> slots;
  Game().Of<CalculateManager>().VisitSlots(
      [&](std::string_view name, const auto& slot) { slots[name] = engine::Format("{0}", slot); });
  return slots;
}

// A feature fills its slots at two places: where something changes, and after the load. The late player's first visit
// raises something in nearly every feature.
TEST(SlotsTest, WhatPlayHasFilledIsWhatALoadFills) {
  ScriptedGame player({}, ScriptedGame::Pace::NeverStops, PlayerKind::Late);
  player.knows_the_game = true;
  const auto at_first = Slots();
  player.PlayUntil(10);
  const auto played = Slots();
  ASSERT_NE(played, at_first);
  player.Restart();
  for (const auto& [name, loaded] : Slots()) EXPECT_EQ(loaded, played.at(name)) << name;
}

struct FilledSlotsTest : GameTest {
  // The names of the slots that begin so and hold something.
  static std::set<std::string_view> Filled(std::string_view prefix) {
    std::set<std::string_view> names;
    for (const auto& [name, value] : Slots()) {
      if (name.starts_with(prefix) && value != "0") names.insert(name);
    }
    return names;
  }
  void ExpectTheSameAfterARestart() {
    const auto before = Slots();
    DataManager::instance->TransactionSave({TableList::PlayerInfo, TableList::Ability, TableList::Contents,
                                            TableList::ArmorTranscendence, TableList::SpecificSword});
    Restart();
    for (const auto& [name, loaded] : Slots()) EXPECT_EQ(loaded, before.at(name)) << name;
  }
};

// A preset holds five of the 35 types, so no one player shows them all.
TEST_F(FilledSlotsTest, EachTypeOfAbilityHasASlotOfItsOwn) {
  SignIn(PlayerKind::Late);
  EXPECT_EQ(Filled("ability_").size(), 5);
  std::set<std::string_view> all;
  for (size_t next = 1; next < engine::EnumCount<Ablity_type>();) {
    AbilityState::Lines& lines = game.Of<AbilityState>().ability_List[1];
    for (Ablity_Struct& line : lines) {
      const auto type = static_cast<Ablity_type>(next++);
      line = {type, Ablity_Rate::SS, AbilityState::GetAbilty_Result(Ablity_Rate::SS, type, &line != &lines.back())};
    }
    ASSERT_TRUE(ApplyPreset(2).Run());
    EXPECT_EQ(Filled("ability_").size(), lines.size());
    all.merge(Filled("ability_"));
    ExpectTheSameAfterARestart();
  }
  EXPECT_EQ(all.size(), 35);
}

// They are in none of his rows: each start asks the service.
TEST_F(FilledSlotsTest, TheGuildFillsItsSlotsAtEveryStart) {
  SignIn(PlayerKind::Late);
  EXPECT_EQ(Filled("guild_"), (std::set<std::string_view>{"guild_Exp", "guild_Rade_Plus_Percent", "guild_Gold",
                                                          "guild_Final_exp", "guild_SwordPaper"}));
  ExpectTheSameAfterARestart();
}

TEST_F(FilledSlotsTest, TheLastArmourTraitsAndPassivesFillTheirs) {
  SignIn(PlayerKind::Late);
  for (const ArmorPiece& piece : ArmorPiece::All()) {
    piece.Level() = ArmourState::kMostLevel;
    piece.Stars() = ArmourState::kMostReinforce;
    piece.Transcendence() = ArmorTranscendence::LimitTranscendenceLevel;
  }
  for (const auto node : Specific_SwordInfo::Nodes()) game.Of<Specific_SwordInfo>().AddSkillLevel(node, 10);
  for (const PassiveNode& node : PassiveNode::All()) node.Level() = node.maxCount;
  const std::pair<const char*, size_t> families[]{
      {"armor_", 29}, {"_방어구초월_", 24}, {"specificSword_", 9}, {"passive_", 18}, {"_Passive_", 4}};
  for (const auto& [prefix, count] : families) EXPECT_EQ(Filled(prefix).size(), count) << prefix;
  ExpectTheSameAfterARestart();
}

// Each of the 40 groups has one slot for its gems and one for being complete.
TEST_F(FilledSlotsTest, AFusionThatCompletesTheGemsFillsAllTheirs) {
  SignIn(PlayerKind::Late);
  EXPECT_EQ(Filled("mine_").size(), 40 + 13);
  game.Of<MineState>().Mine_Crystal_Count_List.fill(kGemsAFusion);
  ASSERT_TRUE(All_Synthesis());
  EXPECT_EQ(Filled("mine_").size(), 80);
  ExpectTheSameAfterARestart();
}

}  // namespace
