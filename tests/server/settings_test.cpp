#include "server/fixture.h"
#include "server/game_service.h"
#include "shell/local_data.h"

namespace {

class SettingsTest : public ServerTest {
 protected:
  const LocalData& Settings() const { return game.Of<LocalData>(); }
  // Begins the game with this file.
  void StartWith(const std::string& text) {
    Kill();  // who plays would write it again
    std::ofstream(folder.path / "Local.json") << text;
    Kill();
  }
};

TEST_F(SettingsTest, ComeBackFromTheirFile) {
  EXPECT_TRUE(Settings().BGM_OnOFF);
  EXPECT_EQ(Settings().Reword_View_OnOff, (std::vector{0, 2, 3}));
  LocalData& settings = game.Of<LocalData>();
  settings.BGM_OnOFF = false;
  settings.Is_DamageTextOff = true;
  settings.Reword_View_OnOff = {5};
  settings.Is_OldLogin = true;
  settings.SelectServer = 1;
  settings.Notice_Init_DateTime = engine::ServerTime(2026, 3, 4, 5, 6, 7);
  settings.Save();
  Kill();
  EXPECT_FALSE(Settings().BGM_OnOFF);
  EXPECT_TRUE(Settings().Is_DamageTextOff);
  EXPECT_TRUE(Settings().Effect_OnOFF);
  EXPECT_EQ(Settings().Reword_View_OnOff, std::vector{5});
  EXPECT_EQ(Settings().SelectServer, 1);
  EXPECT_EQ(Settings().Notice_Init_DateTime, engine::ServerTime(2026, 3, 4, 5, 6, 7));
}

TEST_F(SettingsTest, AreSoundWhateverTheFileHolds) {
  StartWith(R"({"BGM_OnOFF": true, "AttackEffect": null, "Reword_Custom": null})");  // of an older game
  EXPECT_TRUE(Settings().BGM_OnOFF);
  EXPECT_FALSE(Settings().Effect_OnOFF);
  EXPECT_TRUE(Settings().Is_AttackEffect);
  EXPECT_EQ(Settings().Reword_View_OnOff, (std::vector{0, 2, 3}));
  for (const char* damaged : {"", "{", "[]", "7"}) {
    StartWith(damaged);
    EXPECT_TRUE(Settings().BGM_OnOFF) << damaged;
    EXPECT_TRUE(Settings().Effect_OnOFF) << damaged;
  }
}

TEST_F(SettingsTest, AreEachReadAloneAndLeadToTheSave) {
  game.Of<GameService>().region = 1;
  SignIn();
  const std::pair<std::string, int> cases[] = {{R"("SelectServer": 0, "Notice_Time": "soon")", 0},
                                               {R"("SelectServer": "x")", 1},
                                               {R"("SelectServer": -4)", 1},
                                               {R"("Effect_OnOFF": [])", 1}};
  for (const auto& [members, server] : cases) {
    StartWith(R"({"Is_FirstLogin": true, "DamageText": true, )" + members + "}");
    EXPECT_EQ(Settings().SelectServer, server) << members;
    EXPECT_TRUE(Settings().Is_DamageTextOff) << members;
  }
  std::filesystem::rename(folder.path / "global.db.copy", folder.path / "korea.db.copy");
  StartWith("{");
  EXPECT_EQ(Settings().SelectServer, 0);
}

}  // namespace
