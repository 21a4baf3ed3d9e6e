#include "backend/backend.h"
#include "backend/json_text.h"
#include "battle/hero/player_figure.h"
#include "game_test.h"
#include "player/job.h"
#include "server/service.h"

namespace {

using namespace engine;

class PlayerRowsTest : public GameTest {
 protected:
  PlayerRowsTest() { SignIn(); }
  void Write(const std::string& table, const Json& columns) {
    backend::Session& ann = OtherPlayer("Ann");
    const std::string row = ann.Call(backend::ReadOwnRows(table)).Rows().at(0).at("inDate");
    ASSERT_TRUE(ann.Call(backend::Update(table, row, columns)).Success());
  }
  PlayerRows Read(std::vector<TableName> tables) {
    PlayerRows read;
    PlayerRows::Read(OtherPlayer("Ann").InDate(), std::move(tables), [&](const PlayerRows& rows) { read = rows; });
    Frames(2);
    return read;
  }
};

TEST_F(PlayerRowsTest, WhateverHeWroteCanBeShown) {
  Write("Costume", {{"Current_Coustume", R"({"Hair_Num":9999999999999,"Eyes_Num":-4,"Top_Num":[],"Bottom_Num":"3"})"}});
  Write("Weapon", {{"Awakening", "{"}, {"SoulAwakening", {{"Awakening_soul_Num", 300}}}});
  Write("PlayerInfo", {{"Job", 100000}, {"swordsmanship_Level", "high"}});
  const PlayerRows rows = Read({"PlayerInfo", "Weapon", "Costume"});
  EXPECT_EQ(ToJson(rows.Look({.Top_Num = 5}).costume), ToJson(Current_Costume{37, 0, 5, 3, 0, 0}));
  EXPECT_EQ(rows.Look().awakening, 0);
  EXPECT_EQ(rows.Look().soul_awakening, 300);
  EXPECT_EQ(rows.Number("PlayerInfo", "swordsmanship_Level"), std::nullopt);
  EXPECT_EQ(rows.Kind<ChangeJob>("PlayerInfo", "Job"), static_cast<ChangeJob>(EnumCount<ChangeJob>() - 1));
  Write("Weapon", {{"weapon_Type", 1'000'000}, {"SoulAwakening", R"({"Awakening_soul_Num":30000})"}});
  Write("Soldier", {{"Level_11", 2'000'000'000}, {"Level_12", 3}});
  const PlayerRows forged = Read({"Weapon", "Soldier"});
  EXPECT_EQ(forged.Number("Weapon", "weapon_Type"), std::nullopt) << "his game could never have saved it";
  EXPECT_EQ(forged.Look().soul_awakening, 0);
  EXPECT_EQ(forged.Number("Soldier", "Level_11"), std::nullopt);
  EXPECT_EQ(forged.Number("Soldier", "Level_12"), 3);
  EXPECT_TRUE(Read({"Store"}).Failed());
  const std::string awakening = R"({"Awakening_weapon_Num":3})";
  for (const auto& [length, shown] : {std::pair(10'000, 3), {20'000, 0}}) {
    Write("Weapon", {{"Awakening", awakening + std::string(length, ' ')}});
    EXPECT_EQ(Read({"Weapon"}).Look().awakening, shown) << "reading much at each look would stop the game";
  }
}

// What others read may not be long, and a game whose own rows didn't fit could no longer save.
using LateRowsTest = GameTest;
TEST_F(LateRowsTest, FillAQuarterOfWhatOthersMayRead) {
  SignIn(PlayerKind::Late);
  for (const backend::PlayerTable& table : DescribeGame(false).tables) {
    if (!table.open) continue;
    const Json row = Service().Call(backend::ReadOwnRows(table.name)).Rows().at(0);
    EXPECT_LE(4 * std::ssize(row.dump()), table.bytes) << table.name;
  }
}

TEST_F(PlayerRowsTest, ACostumeOfChanceKeepsThePlayersSwordAndChatWindow) {
  game.Of<Costume>().Of(Costume_Parts_Type::무기).Num = 7;
  std::set<int> hairs;
  for (int i = 0; i < 20; ++i) {
    const Current_Costume costume = RandomCostume();
    hairs.insert(costume.Hair_Num);
    EXPECT_EQ(std::pair(costume.Weapon_Num, costume.Chat_Window_Num), std::pair(7, 0));
  }
  EXPECT_GT(hairs.size(), 1u);
}

TEST_F(PlayerRowsTest, HisSoulsComeWithTheirLevels) {
  for (const auto [level, souls] : {std::pair{149, 0}, {150, 1}, {499, 2}, {500, 3}}) {
    PlayerFigure& figure = PlayerFigure::Make(world.Scene());
    figure.Show({.soul_awakening = level});
    EXPECT_EQ(std::ranges::count_if(figure.object().GetAllBelow<Effect>(), &Effect::IsPlaying), souls) << level;
  }
}

}  // namespace
