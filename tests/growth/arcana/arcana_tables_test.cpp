#include "growth/arcana/arcana.h"
#include "growth/arcana/artifact.h"
#include "server/table_fixture.h"

namespace {

using ArcanaTables = TableTest;

TEST_F(ArcanaTables, ListsAreFilledUpToTheirLength) {
  ReadText("Arcana", R"({"Upgrade": [1, 2], "TarotStar": []})");
  EXPECT_EQ(game.Of<Arcana>().Card_Uprade, (std::array<int, Arcana::kCards>{1, 2}));

  ReadText("Artifact", R"({"Earth": "{\"Open\":[\"O\",\"x\",\"o\"],\"Upgrade\":[4,5,6],\"Counting\":[7,8,9]}"})");
  const Artifact::AllArtifact& earth = game.Of<Artifact>().Of(아티펙트::Kinds::대지);
  EXPECT_EQ(earth.Open, (std::array<bool, Artifact::MaxRate>{true, false, true}));
  EXPECT_EQ(earth.Counting, (std::array<int, Artifact::MaxRate>{7, 8, 9}));
}

TEST_F(ArcanaTables, IndicesOutOfRangeAreRefused) {
  EXPECT_THROW(ReadText("Artifact", R"({"Slot_1": {"kind": 1, "Rate": 10}})"), BadValue);
  EXPECT_THROW(ReadText("Artifact", R"({"Slot_2": {"kind": 7, "Rate": 0}})"), BadValue);
  EXPECT_THROW(ReadText("Arcana", R"({"SpiritEnergy": -1})"), BadValue);
  EXPECT_THROW(ReadText("Arcana", R"({"SelectCard": 16})"), BadValue);
  EXPECT_THROW(ReadText("Arcana", R"({"Count": [750, 341]})"), BadValue);
  EXPECT_THROW(ReadText("Arcana", R"({"Upgrade": [250, 201]})"), BadValue);
  EXPECT_THROW(ReadText("Arcana", R"({"TarotStar": [4]})"), BadValue);
  EXPECT_THROW(ReadText("Artifact", R"({"Fire": "{\"Upgrade\":[11]}"})"), BadValue);
}

}  // namespace
