#pragma once
#include "events/minigames/game_rankings.h"
#include "legibility.h"
#include "modes/fixture.h"

// Where the tests of the fair's games begin.
class MinigameTest : public ModeTest {
 protected:
  void Give(int coins, int dice = 0) {
    if (!IsConnected()) SignIn();
    Hold(Reword::이벤트코인, coins);
    Hold(Reword::이벤트주사위, dice);
  }
  void Visit(std::string_view attraction, int coins = 0, int dice = 0) {
    StartInMainScene();
    StopTheFight();
    Give(coins, dice);
    for (const std::string_view label : {std::string_view("이벤트"), std::string_view("미니게임"), attraction})
      Tap(label);
    Frames(3);
  }
  void Play(const std::string& scene) {
    Tap("입장");
    Arrive(scene);
  }
  void ExpectLegible() { EXPECT_EQ(IllegibleTexts(), std::vector<std::string>()); }
  // The game's side panels, in English, which takes more room.
  void ExpectLegiblePanels(const Attraction& attraction, std::initializer_list<const char*> panels) {
    engine::Texts::Get().Select(engine::Texts::Language::English);
    SignIn(PlayerKind::Late);
    for (const char* panel : panels) {
      SCOPED_TRACE(panel);
      Open(attraction.popup);
      Tap(panel);
      ExpectLegible();
      PopupManager::AllClose_PopUp();
    }
  }
  // What he scores while the ranking takes nothing is posted later.
  void ExpectPostedLater(const GameRanking& ranking, int score, const std::function<void()>& play) {
    Give(0);
    Refuse("postScore");
    play();
    RefuseNothing();
    Refuse("postScore");
    KillAndRestart();
    PassHours(0.1);
    const Json rows = Service().Call(backend::OwnRank(ranking.id)).Rows();
    EXPECT_EQ(rows.empty() ? 0 : rows[0]["score"].get<int>(), score);
  }
  void NextMonth() {
    Save();
    Restart(31 * 24);
    KillAndRestart();  // what the new month has reset was saved with it
  }
};
