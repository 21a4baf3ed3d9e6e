#include "game_test.h"
#include "modes/challenges/challenge_rankings.h"
#include "player/player_info.h"
#include "progress/mission.h"
#include "shell/parts/ranking_list.h"

namespace {

using namespace engine;

class RankingsTest : public GameTest {
 protected:
  RankingsTest() {
    StartInMainScene(PlayerKind::Late);
    StopTheFight();
  }
  static void Post(backend::Session& player, const char* ranking, const char* table, const Json& columns) {
    const std::string row = player.Call(backend::Insert(table)).body.at("inDate");
    ASSERT_TRUE(player.Call(backend::PostScore(ranking, table, row, columns)).Success());
  }
  RankingList& OpenRanking() {
    PopupManager::AllClose_PopUp();
    Frames(1);
    Tap("랭킹");
    Frames(4);
    return *world.Find<RankingList>();
  }
  size_t RowsAfterScrolling(RankingList& board) {
    for (int page = 0; page < 5; ++page) {
      board.list->SetPlace(1);
      Frames(3);
    }
    return board.Entries().size();
  }
};

TEST_F(RankingsTest, TheStageListPagesToRank200ExceptWhenItEarnsTheAchievement) {
  for (int i = 1; i <= 250; ++i) {
    backend::Session other((*OwnService()), {Format("p{0}", i), "secret"});
    other.SignIn();
    other.Call(backend::SetNickname(Format("p{0}", i)));
    Post(other, kStageRanking, "Stage", {{"current_Stage", i}});
  }
  RankingList& first = OpenRanking();
  EXPECT_EQ(first.own_row->score->Get(), "5005") << "he is ranked as he comes in";
  EXPECT_EQ(game.Of<Mission>().Of(AchievementType::고수들).Count, 0);
  EXPECT_EQ(RowsAfterScrolling(first), 100);
  EXPECT_EQ(game.Of<Mission>().Of(AchievementType::고수들).Count, 1);
  EXPECT_EQ(RowsAfterScrolling(OpenRanking()), 200);
}

TEST_F(RankingsTest, AModeLeadsToItsOwnRanking) {
  Post(Service(), kStageRanking, "Stage", {{"current_Stage", 9}});
  Post(Service(), kSwordsmanRanking, "ChallengeStage", {{"Swordsman_Floor", 123746}, {"Swordsman_ClearTime", "22.54"}});
  PopupManager::Open_PopUP("검사의길입장");
  Frames(4);
  Tap(*PopupManager::Top(), "랭킹");
  Frames(4);
  ASSERT_EQ(TopPopup(), "랭킹");
  EXPECT_EQ(world.Find<RankingList>()->own_row->score->Get(), "12층");
}

TEST_F(RankingsTest, DamageBreaksTiesAndARowOpensHisProfile) {
  const int level = game.Of<PlayerInfo>().swordsmanship_Level;
  game.Of<PlayerInfo>().swordsmanship_Level = 4321;
  OtherPlayer("Ann");
  game.Of<PlayerInfo>().swordsmanship_Level = level;
  Post(Service(), kStageRanking, "Stage", {{"current_Stage", 9}, {"GD_MaxDamage", "99"}});
  clock.Advance(1);
  Post(OtherPlayer("Ann"), kStageRanking, "Stage", {{"current_Stage", 9}, {"GD_MaxDamage", "100"}});
  Post(OtherPlayer("Ann"), kTestTowerRanking, "ChallengeStage",
       {{"TestTower_Floor_10", 123746}, {"TestTower_ClearTime", "22.54"}});
  Post(Service(), kTestTowerRanking, "ChallengeStage", {{"TestTower_Floor_10", 1}});
  RankingList& board = OpenRanking();
  EXPECT_EQ(board.Entries().at(0).nickname, "Ann");
  EXPECT_EQ(board.own_row->medal->Get(), Picture("🥈"));

  Tap("시험의 탑");
  Frames(4);
  EXPECT_TRUE(Shows("12층") && Shows("22.54초"));
  Refuse("readPlayer", 1);
  Tap("Ann");
  Frames(3);
  EXPECT_EQ(TopPopup(), "랭킹");
  EXPECT_EQ(Notice(), GameManager::Get_InfoPopUp(InfoType::네트워크오류));
  Tap("Ann");
  Frames(3);
  EXPECT_EQ(TopPopup(), "랭킹프로필");
  EXPECT_TRUE(Shows("Lv.4321"));
}

TEST_F(RankingsTest, HisOwnFaceOpensHisProfileWithoutLikeAndBlock) {
  Tap("용사");
  Frames(3);
  EXPECT_EQ(TopPopup(), "프로필");
  EXPECT_FALSE(ShowsPart("불러오는 중") || Shows("좋아요") || Shows("차단"));
}

}  // namespace
