#include "goods/material_guide.h"

#include "game_test.h"
#include "goods/goods_widgets.h"
#include "legibility.h"
#include "player/player_info.h"
#include "shell/local_data.h"

namespace {

using namespace engine;

class MaterialGuide : public GameTest {
 protected:
  MaterialGuide() {
    bar = &Show([](Ui& ui) { GoodsBar(ui, {.width = 700, .height = 44, .anchor = {0.5f, 0}}); });
    Frames(1);
  }
  std::vector<Reword> Bar() {
    std::vector<Reword> shown;
    for (const GoodsCounter* counter : bar->GetAllBelow<GoodsCounter>()) shown.push_back(counter->kind);
    return shown;
  }
  static void TapGoods(const Object& within, Reword kind) {
    for (const GoodsCounter* counter : within.GetAllBelow<GoodsCounter>()) {
      if (counter->kind == kind) return counter->object().Get<Button>()->Click();
    }
    ADD_FAILURE() << "not shown: " << EnumName(kind);
  }
  Object* bar = nullptr;
  std::vector<int>& pins = game.Of<LocalData>().Reword_View_OnOff;
};

TEST_F(MaterialGuide, PinsNineAtMostAndKeepsTheBarInOrder) {
  using enum Reword;
  EXPECT_EQ(Bar(), (std::vector{골드, 스피넬, 커버스톤}));
  Object& guide = Open("Info_Material");
  TapGoods(guide, 백금화);
  EXPECT_EQ(Bar(), (std::vector{골드, 백금화, 스피넬, 커버스톤}));
  for (const Reword kind : {용병포인트, 영혼석, 유물잔해, 크리스탈, 에테르, 마일리지}) TapGoods(guide, kind);
  // The tenth took the place of the oldest, gold.
  EXPECT_EQ(pins, (std::vector{2, 3, 1, 37, 4, 5, 6, 10, 14}));
  EXPECT_EQ(Bar(), (std::vector{백금화, 스피넬, 커버스톤, 영혼석, 유물잔해, 크리스탈, 에테르, 마일리지, 용병포인트}));
  TapGoods(*bar, 스피넬);
  EXPECT_EQ(pins.front(), 3);
}

TEST_F(MaterialGuide, ExplainsEveryKindLegibly) {
  bar->Hide();
  for (const Texts::Language language : {Texts::Language::Korean, Texts::Language::English}) {
    Texts::Get().Select(language);
    Object& guide = Open("Info_Material");
    Wait(0.5);
    for (const GoodsCounter* row : guide.GetAllBelow<GoodsCounter>()) {
      SCOPED_TRACE(EnumName(row->kind));
      TapGoods(guide, row->kind);
      Frames(1);
      EXPECT_TRUE(Shows("[" + GameManager::EnumToString(row->kind) + "]"));
      EXPECT_EQ(IllegibleTexts(), std::vector<std::string>());
    }
    PopupManager::AllClose_PopUp();
    Wait(5);  // the notices of what was unpinned fade
  }
}

TEST_F(MaterialGuide, ExplainsTheUnitsUntilHeCouldReadIt) {
  const auto explains = [&] { return ShowsPart("만 배마다"); };
  game.Of<PlayerInfo>().gold = Power(10, 24);
  Frames(2);
  EXPECT_TRUE(explains());
  Wait(2);
  Open("공지사항");
  Wait(5);
  EXPECT_FALSE(explains());
  PopupManager::AllClose_PopUp();
  game.Of<PlayerInfo>().gold = Power(10, 25);
  Frames(2);
  EXPECT_TRUE(explains());
  Wait(6);
  game.Of<PlayerInfo>().gold = Power(10, 26);
  Frames(2);
  EXPECT_FALSE(explains()) << "once";
}

TEST_F(MaterialGuide, ShowsThePinsOnlyInTheMainScene) {
  world.Keep(*bar);
  SignIn();
  for (const auto& [scene, shown] : {std::pair("LoadingScene", 0u), std::pair("MainScene", 3u)}) {
    world.LoadScene(scene);
    Frames(2);
    EXPECT_EQ(Bar().size(), shown) << scene;
  }
}

using HeaderPins = GameTest;
TEST_F(HeaderPins, ThreeLongAmountsAreSeenWhole) {
  StartInMainScene();
  StopTheFight();
  game.Of<PlayerInfo>().gold = 8888'8888'8888'8888;
  game.Of<PlayerInfo>().spinel = 88'8888;
  game.Of<PlayerInfo>().coverStone = 18'8888'8888;
  Frames(1);
  std::vector<GoodsCounter*> pins = world.FindAll<GoodsCounter>();
  std::erase_if(pins, [](GoodsCounter* counter) { return !counter->object().Get<Button>(); });
  ASSERT_EQ(pins.size(), 3u);
  for (GoodsCounter* pin : pins) {
    const Vec2 end = ScreenPlace(pin->object(), world.camera) + Vec2{pin->object().GetLayout().rect.width / 2 - 4, 0};
    const Graphic* touched = FindTouched(end, world.Kept(), world.Scene(), world.camera);
    EXPECT_TRUE(touched && &touched->object() == &pin->object()) << EnumName(pin->kind);
  }
  EXPECT_EQ(IllegibleTexts(), std::vector<std::string>{});
}

TEST_F(MaterialGuide, FlashesOnlyWhatComesIn) {
  const Object& guide = Open("Info_Material");
  GameManager::Get_Reword({{Reword::골드, 1500}, {Reword::스피넬, -3}});
  Wait(0.65);
  std::vector<std::string> flashes;
  for (const Text* text : guide.GetAllBelow<Text>()) {
    if (text->object().alpha > 0 && text->Get().starts_with('+')) flashes.push_back(text->Get());
  }
  EXPECT_EQ(flashes, std::vector<std::string>{"+1500"});
}

}  // namespace
