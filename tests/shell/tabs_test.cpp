#include "shell/tabs.h"

#include "game_test.h"
#include "growth/armour/armour_tabs.h"
#include "growth/manuals/awakening_sword_info.h"
#include "growth/manuals/manual_tabs.h"
#include "growth/pets/pet_state.h"
#include "growth/pets/pet_tabs.h"
#include "modes/hub/mode_visits.h"
#include "player/player_info.h"
#include "shell/info_button.h"

namespace {

using namespace engine;

class TabsTest : public GameTest {
 protected:
  // In place of what was there, a canvas with a tab bar of a kind, whose tabs show "0", "1", "2".
  template <typename T>
  T& Make(int count = 3) {
    world.Scene().DestroyChildren();
    buttons.clear();
    pages.clear();
    T* tabs = nullptr;
    world.Scene().NewChild("canvas", [&](Object& canvas) {
      canvas.SetSpace(Space::Canvas);
      Ui ui(canvas, {});
      ui.Column({.fill = true}, [&] {
        screen = &ui.Here();
        ui.Row([&] {
          tabs = ui.Tabs<T>();
          for (int i = 0; i < count; ++i) buttons.push_back(ui.Button(std::to_string(i)));
        });
        for (int i = 0; i < count; ++i) {
          pages.push_back(ui.Text("+" + std::to_string(i)));
          tabs->Add(*buttons[i], &pages.back()->object());
        }
      });
    });
    Frames(1);
    return *tabs;
  }
  int Shown() const {
    int shown = -1, count = 0;
    for (size_t i = 0; i < pages.size(); ++i) {
      if (pages[i]->object().IsOn()) shown = static_cast<int>(i), ++count;
    }
    return count == 1 ? shown : -1;
  }

  Object* screen = nullptr;
  std::vector<Button*> buttons;
  std::vector<Text*> pages;
};

TEST_F(TabsTest, OpensOnItsFirstTabUnlessItKeepsItsPlace) {
  Make<Info_Tab>();
  Tap(*buttons[2]);
  EXPECT_EQ(Shown(), 2);
  screen->Hide();
  screen->Show();
  EXPECT_EQ(Shown(), 0);

  Make<Tabs>();
  Tap(*buttons[2]);
  screen->Hide();
  screen->Show();
  EXPECT_EQ(Shown(), 2);
}

struct LockedTabs : InfoTab_Condition {
  int level = 0;
  std::vector<int> told;
  bool 단계별조건가져오기(int tab) override { return level >= tab * 10; }
  void 잠금개방알림(int tab) override { told.push_back(tab); }
};

TEST_F(TabsTest, ALockedTabTellsWhyAndOpensWithItsCondition) {
  LockedTabs& tabs = Make<LockedTabs>();
  const auto locked = [&](int tab) { return buttons[tab]->object().Children().back()->IsOn(); };
  EXPECT_FALSE(locked(0));
  EXPECT_TRUE(locked(1));
  Tap(*buttons[1]);
  Tap(*buttons[2]);
  EXPECT_EQ(tabs.told, (std::vector{1, 2}));
  EXPECT_EQ(Shown(), 0);
  tabs.level = 10;
  tabs.Lock_Check();
  EXPECT_FALSE(locked(1));
  EXPECT_TRUE(locked(2));
  Tap(*buttons[1]);
  EXPECT_EQ(Shown(), 1);
}

TEST_F(TabsTest, ProgressOpensTheLockedTabs) {
  const auto locked = [&](int tab) { return buttons[tab]->object().Children().back()->IsOn(); };
  const auto grow = [&](auto& property, int until, int tab) {
    property = until - 1;
    EXPECT_TRUE(locked(tab));
    Tap(*buttons[tab]);
    EXPECT_NE(Shown(), tab);
    property = until;
    EXPECT_FALSE(locked(tab));
    Tap(*buttons[tab]);
    EXPECT_EQ(Shown(), tab);
  };
  Make<InfoTab_펫>(2);
  grow(game.Of<PetState>().Radu.Pet_Count, 1300, 1);
  Make<InfoTab_방어구>();
  grow(game.Of<PlayerInfo>().swordsmanship_Level, 10000, 1);
  grow(game.Of<PlayerInfo>().swordsmanship_Level, 120000, 2);
  Make<InfoTab_비급각성>();
  grow(game.Of<Awakening_SwordInfo>().Awakening_AddScore, 5, 2);
  EXPECT_TRUE(locked(1));
  PlayerSpecialSwords& swords = game.Of<PlayerInfo>();
  for (auto* level : {&swords.Strong_Sword, &swords.Fast_Sword, &swords.Defense_Sword, &swords.Basic_Sword_Damage,
                      &swords.Basic_Sword_Speed, &swords.Fast_Sword_Damage}) {
    *level = Special_SwordLevel::육장;
  }
  EXPECT_FALSE(locked(1));
  Make<InfoTab_비급각성>();
  EXPECT_EQ(Shown(), 1);
}

TEST_F(TabsTest, AnInfoButtonExplainsItselfOnce) {
  Property<int>& seen = game.Of<ModeVisits>().GoldDungeon_UI;
  for (const bool first : {true, false}) {
    InfoButton_abstract* info = nullptr;
    world.Scene().NewChild("canvas", [&](Object& canvas) {
      canvas.SetSpace(Space::Canvas);
      Ui ui(canvas, "황금동굴입장");
      info = InfoButton(ui, &seen, "제목", "도움말", {.width = 56, .height = 56, .anchor = {0, 0}});
    });
    Frames(1);
    EXPECT_EQ(info->Info->IsOn(), first);
    EXPECT_EQ(seen, 1);
    EXPECT_EQ(info->text->Get().contains("황금 열쇠"), !first) << "the rest comes when he asks";
    if (first) Tap(*info->InfoBtnClose);
    EXPECT_FALSE(info->Info->IsOn());
    Tap(*info->InfoBtn);
    EXPECT_TRUE(info->Info->IsOn());
    EXPECT_TRUE(info->text->Get().contains("황금 열쇠"));
    world.Scene().DestroyChildren();
  }
}

}  // namespace
