#include "game_test.h"
#include "growth/arcana/artifact.h"
#include "guild/membership/own_guild.h"
#include "modes/challenges/challenge_stage.h"
#include "player/stats/calculate_manager.h"
#include "server/charts/chart.h"

namespace {

using namespace engine;

class StatSheetPanelTest : public GameTest {
 protected:
  StatSheetPanelTest() {
    LoadChartsDirectly();
    sheet = &ShowPanel("캐릭터_0723");
    Frames(1);
  }
  // What stands after a label; empty while that is hidden.
  std::string After(std::string_view label) {
    const std::vector<Text*> texts = sheet->GetAllBelow<Text>();
    const auto found = std::ranges::find(texts, label, &Text::Get);
    return found == texts.end() ? "" : found[1]->Get();
  }

  Object* sheet = nullptr;
};

TEST_F(StatSheetPanelTest, TellsTheNameAndTheGuild) {
  SignIn();
  EXPECT_EQ(After("길드"), "-");
  Info_Guild guild;
  guild.guildName = "새벽";
  game.Of<GuildState>().info_Guild = std::make_shared<const Info_Guild>(guild);
  sheet->Hide();
  sheet->Show();
  EXPECT_EQ(After("길드"), "새벽");
  EXPECT_EQ(After("기록"), "용사") << "the name stands first";
}

TEST_F(StatSheetPanelTest, StagesUnfoldBelowTheirTotal) {
  game.Of<CalculateManager>().ability_Final_Damage = 50;
  Tap(*sheet, "상세 정보");
  EXPECT_EQ(After("종합 최종 공격력"), "50%");
  EXPECT_EQ(After("최종 공격력"), "");
  Tap(*sheet, "종합 최종 공격력");
  EXPECT_EQ(After("최종 공격력"), "50.00%");
  EXPECT_EQ(After("능력치 공격력"), "") << "the others stay folded";
  Tap(*sheet, "종합 최종 공격력");
  EXPECT_EQ(After("최종 공격력"), "");
}

TEST_F(StatSheetPanelTest, ShowsTheRecordsOfTheModes) {
  game.Of<ChallengeStage>().Unknown_MaxClearFloor = 4;
  game.Of<ChallengeStage>().TestTower_BestFloor = 120'345;
  Tap(*sheet, "기록");
  EXPECT_EQ(After("알 수 없는 자"), "5층");
  EXPECT_EQ(After("시험의 탑"), "12단계");
  game.Of<Artifact>().Spirit_Forest_Infos = {{.Main_Floor = 1, .Sub_Floor = 1}, {.Main_Floor = 1, .Sub_Floor = 2}};
  for (const auto& [floor, shown] : {std::pair{0, "0-0단계"}, {2, "1-2단계"}, {3, "0-0단계"}}) {
    game.Of<Artifact>().Spririt_Forest_Floor = floor;
    sheet->Hide();
    sheet->Show();
    EXPECT_EQ(After("정령의 숲"), shown) << floor;
  }
}

}  // namespace
