#include "store/shops/daily_entries.h"

#include "backend/backend.h"
#include "battle/stage/stage.h"
#include "game_test.h"
#include "growth/weapon/weapon.h"
#include "player/player_info.h"
#include "store/store.h"

namespace {

using namespace engine;

class DailyEntriesTest : public GameTest {
 protected:
  DailyEntriesTest() {
    SignIn();
    shop = &Show([](Ui& ui) { DailyEntries(ui, {.width = 680, .gap = 10}); });
    Frames(1);
  }
  Button& Entry(std::string_view name) const {
    const auto entries = shop->GetAllBelow<Button>();
    return **std::ranges::find(entries, name, [](const Button* entry) { return entry->label->Get(); });
  }
  Object* shop = nullptr;
};

TEST_F(DailyEntriesTest, ABoxIsGivenOnceADay) {
  const int before = game.Of<PlayerInfo>().spinel, level = game.Of<PlayerInfo>().swordsmanship_Level;
  Tap(*shop, "스피넬 상자");
  Frames(1);
  Tap(*PopupManager::Top(), "받기");
  EXPECT_EQ(game.Of<PlayerInfo>().spinel, before + 50000 + level);
  EXPECT_EQ(OwnService()->Logs("일일상점").size(), 1);
  EXPECT_EQ(PopupManager::Count(), 0);

  Button& box = Entry("스피넬 상자");
  box.Click();
  EXPECT_TRUE(Told(InfoType::이미보상획득));
  EXPECT_EQ(PopupManager::Count(), 0);
  shop->Hide();
  game.Of<Store>().Daily_Init();
  shop->Show();
  box.Click();
  Frames(1);
  EXPECT_EQ(PopupManager::Count(), 1);
}

TEST_F(DailyEntriesTest, AnOpenShopCountsWhatTheHeroGainsMeanwhile) {
  for (const auto& [name, grows] : {std::pair{"커버스톤 상자", &game.Of<PlayerInfo>().swordsmanship_Level},
                                    {"주화 상자", &game.Of<Stage>().current_Stage}}) {
    const Text& holds = *Entry(name).object().GetAllBelow<Text>().back();
    const std::string before = holds.Get();
    *grows += 50;
    EXPECT_NE(holds.Get(), before) << name;
  }
}

TEST_F(DailyEntriesTest, NothingIsGivenWhileTheServiceIsAway) {
  const int before = game.Of<PlayerInfo>().spinel;
  CutOff();
  Tap(*shop, "스피넬 상자");
  Frames(1);
  Tap(*PopupManager::Top(), "받기");
  EXPECT_EQ(PopupManager::Count(), 0);
  EXPECT_EQ(game.Of<PlayerInfo>().spinel, before);
  EXPECT_EQ(game.Of<Store>().CurrentSpinel_Count, 0);
}

TEST_F(DailyEntriesTest, ALockedCounterSaysWhatOpensIt) {
  const auto entry = [this](const std::string& line) -> Button* {
    for (Button* button : shop->GetAllBelow<Button>()) {
      if (button->object().GetAllBelow<Text>().back()->Get() == line) return button;
    }
    return nullptr;
  };
  for (const bool reached : {false, true}) {
    shop->Hide();
    game.Of<Stage>().current_Stage.Quiet(reached ? 4000 : 3999);
    game.Of<Weapon>().Weapon_Type.Quiet(reached ? 17 : 16);
    shop->Show();
    for (const auto& [locked, open] : {std::pair{"스테이지 4000", "무제한"}, {"무기 17단계", "[0/30]"}}) {
      Button* button = entry(reached ? open : locked);
      ASSERT_TRUE(button) << locked;
      button->Click();
      Frames(1);
      EXPECT_EQ(PopupManager::Count(), reached) << locked;
      if (!reached) EXPECT_TRUE(Told(InfoType::조건부족)) << locked;
      PopupManager::AllClose_PopUp();
    }
  }
}

}  // namespace
