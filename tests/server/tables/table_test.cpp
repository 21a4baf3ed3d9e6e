#include "server/tables/table.h"

#include <gtest/gtest.h>

#include "player/stats/player_stat.h"

namespace {

struct Inner {
  int number = 7;
  std::vector<BigInteger> amounts;
  STORED_MEMBERS(Inner, number, amounts)
};

TEST(Codec, KeepsMemberOrderAndNumbersOfAnySize) {
  Inner inner{3, {engine::Power(10, 40), -5}};
  const Json stored = JsonText::Write(inner);
  EXPECT_EQ(stored.get<std::string>(), R"({"number":3,"amounts":["10000000000000000000000000000000000000000","-5"]})");
  Inner read;
  JsonText::Read(stored, read);
  EXPECT_EQ(read.amounts, inner.amounts);
}

TEST(Codec, ThrowsForWhatItCantRead) {
  int number = 5;
  for (const Json& bad : {Json(""), Json("x"), Json(1e30), Json::array(), Json("99999999999"), Json(nullptr)}) {
    EXPECT_THROW(FromJson(bad, number), BadValue) << bad;
  }
  FromJson(Json("0"), number);
  EXPECT_EQ(number, 0);
  FromJson(Json("-12"), number);
  EXPECT_EQ(number, -12);
}

TEST(Tables, AreReadAndWrittenByOneDescription) {
  GameManager game;
  const Table& table = Table::Of("PlayerStat");
  table.Read(Json{{"damage", "12"}, {"Hp", 3}, {"unknown", 1}});
  EXPECT_EQ(game.Of<PlayerStat>().damage_Level, 12);
  EXPECT_EQ(table.Write()["Hp"], 3);
  EXPECT_EQ(table.Write().begin().key(), "damage");
  EXPECT_THROW(table.Read(Json{{"Armor", "much"}}), BadValue);
}

TEST(Tables, JoinTheSharesOfFeaturesByTheirPlaces) {
  std::vector<std::string> names;
  for (const Table::Column& column : Table::Of("Corrosion").Columns()) names.push_back(column.name);
  EXPECT_EQ(names, (std::vector<std::string>{"Corrosion_Finds", "CorrosionSoulbowl_Items", "CorrosionRune_Open",
                                             "CorrosionRune_Upgarde", "CorrosionRune_Complete"}));
}

TEST(Tables, GiveARangeToAllColumnsOfAnArrayAndNoOther) {
  GameManager game;
  const Table& table = Table::Of("Contents");
  for (const char* bad : {R"({"Shield_Count":201})", R"({"Pendant_Lv2_Count":201})"}) {
    EXPECT_THROW(table.Read({{"Contents_Armor", bad}}), BadValue) << bad;
  }
  EXPECT_NO_THROW(table.Read({{"Contents_Armor", R"({"Shield_Count":200,"Fail_Count":201})"}}));
}

}  // namespace
