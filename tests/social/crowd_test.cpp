#include "backend/backend.h"
#include "backend/requests/chat.h"
#include "backend/requests/guilds.h"
#include "game_test.h"
#include "legibility.h"
#include "modes/challenges/challenge_rankings.h"
#include "shell/texts_of.h"
#include "social/chat/chat_line.h"
#include "store/purchases/purchase.h"

// Mail, chat and ranks lie at the service, so the sweep of the templates finds their screens empty. Here the late
// player has company.
namespace {

using namespace engine;

class CrowdTest : public GameTest, public testing::WithParamInterface<Texts::Language> {
 protected:
  static void Post(backend::Session& player, const char* ranking, const char* table, const Json& columns) {
    const std::string row = player.Call(backend::ReadOwnRows(table)).Rows().at(0).at("inDate");
    ASSERT_TRUE(player.Call(backend::PostScore(ranking, table, row, columns)).Success());
  }
  static void TakePart(backend::Session& player, int place) {
    const int score = (300 - place) * 10'000 + 1234;
    Post(player, kStageRanking, "Stage", {{"current_Stage", 8400 - place}, {"GD_MaxDamage", std::string(200, '9')}});
    Post(player, kTestTowerRanking, "ChallengeStage",
         {{"TestTower_Floor_10", score}, {"TestTower_ClearTime", "47.66"}});
    Post(player, kSwordsmanRanking, "ChallengeStage", {{"Swordsman_Floor", score}, {"Swordsman_ClearTime", "47.66"}});
    const std::string channel = player.Call(backend::ChatChannels(backend::kPublicChat)).Rows().at(0).at("inDate");
    player.Call(backend::ChatJoin(channel));
    player.Call(
        backend::ChatSend(channel, Add_Info_Message(std::string(place == 1 ? kLongestChatLine : 9, 'W'), false)));
  }
  // Taps, and then finds that text among legible ones.
  void See(std::string_view label, std::string_view text) {
    Tap(label);
    Wait(1.3);
    EXPECT_TRUE(ShowsPart(text)) << label;
    EXPECT_EQ(IllegibleTexts(), std::vector<std::string>()) << label;
  }
};

TEST_P(CrowdTest, FilledScreensCanBeRead) {
  Texts::Get().Select(GetParam());
  StartInMainScene(PlayerKind::Late);
  StopTheFight();
  const std::string longest = "WilhelmWoods";
  for (int place = 0;
       const std::string& name : {longest, std::string("Ann"), std::string("Bran"), std::string("Mira")}) {
    TakePart(OtherPlayer(name), ++place);
  }
  TakePart(Service(), 5);
  OtherPlayer(longest).Call(backend::CreateGuild("Nightowls", "hello", "news", true));
  for (const char* id : {"iap_event_package_beginner_6", "iap_event_limitcoustume"}) ClaimFreePackage(Product::Of(id));

  See("우편함", Product::Of("iap_event_package_beginner_6").Title());
  Tap("×");
  See("랭킹", "8399");
  See(longest, "Nightowls");
  Tap("×");
  for (const char* board : {"시험의 탑", "검사의 길"}) See(board, "47.66");
  See("순위 보상", "×");
  Tap("×");
  See("💬", "Mira[");
  See("Profile_Oepn", "Lv.");
  Tap("차단");
  See("차단 목록", TextsOf{"차단목록"}("해제"));
}
INSTANTIATE_TEST_SUITE_P(Both, CrowdTest, testing::Values(Texts::Language::Korean, Texts::Language::English));

}  // namespace
