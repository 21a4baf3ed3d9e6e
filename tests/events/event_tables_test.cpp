#include "events/event.h"
#include "events/mission_adventure.h"
#include "server/dates.h"
#include "server/table_fixture.h"

namespace {

class EventTables : public TableTest {
 protected:
  Event& event = game.Of<Event>();
};

TEST_F(EventTables, ListsOfOtherLengthsAreRead) {
  struct Case {
    size_t stored, read;
  };
  for (const auto& [stored, read] : {Case{60, 90}, Case{95, 95}}) {
    Table::Of("Event_28").Read({{"Pass_Free", std::vector<std::string>(stored, "O")}});
    EXPECT_EQ(event.Eventpass_free_List.size(), read);
    EXPECT_EQ(std::ranges::count(event.Eventpass_free_List, true), stored);
  }
  std::vector<int> sold(30);
  std::iota(sold.begin(), sold.end(), 0);
  Table::Of("Event_28").Read({{"Exchange", sold}, {"store", R"({"PK_2":true,"SM2":4})"}});
  EXPECT_EQ(event.Event_ExChange_TestTower_Medal, 1);
  EXPECT_EQ(event.Event_ExChange_RollTicket, 26);
  EXPECT_TRUE(event.Event_Package[1]);
  EXPECT_EQ(event.Event_SummerSale[1], 4);
}

TEST_F(EventTables, MissionsOfTheStepAreCounted) {
  using Type = MissionAdventure::미션어드벤처_Type;
  game.Of<MissionAdventure>().미션어드벤처_데이터차트리스트 = {
      {.Mission = {Type::스테이지, Type::수련장, Type::스테이지}}};
  game.Of<MissionAdventure>().미션_어드벤처_카운팅(Type::스테이지, 2);
  game.Of<MissionAdventure>().미션_어드벤처_카운팅(Type::접속시간달성하기, 60);
  EXPECT_EQ(game.Of<MissionAdventure>().MissionAdvanture_CurrentCount, (std::array{2, 0, 2, 0, 0, 0, 0, 60, 60}));
  game.Of<MissionAdventure>().현재단계 = 1;  // all steps are claimed
  game.Of<MissionAdventure>().미션_어드벤처_카운팅(Type::스테이지, 2);
  EXPECT_EQ(game.Of<MissionAdventure>().MissionAdvanture_CurrentCount[0], 2);
}

}  // namespace
