#include "shell/popup.h"

#include "engine/base/numbers.h"
#include "engine/widgets/by_hand.h"
#include "game_test.h"
#include "goods/confirm_box.h"
#include "progress/mission.h"
#include "shell/error_popup.h"
#include "shell/public_library.h"

namespace {

using PopupTest = GameTest;

TEST_F(PopupTest, OpensAboveTheOthersAndClosesTheTopOne) {
  engine::Object& first = Open("게임종료");
  engine::Object& second = Open("게임종료");
  EXPECT_GT(first.Parent()->OrderNumber(), 0);
  EXPECT_EQ(second.Parent()->OrderNumber(), first.Parent()->OrderNumber() + 1);
  Tap(second, "계속하기");
  EXPECT_EQ(PopupManager::Top(), &first);
  Tap(first, "×");
  EXPECT_EQ(PopupManager::Count(), 0u);
  EXPECT_THROW(PopupManager::Close_PopUp(), std::logic_error);
  EXPECT_THROW(PopupManager::Open_PopUP("없는팝업"), std::out_of_range);
}

TEST_F(PopupTest, AClickBesideItLosesNothingThatHeHasWritten) {
  SignIn();
  for (const bool writes : {false, true}) {
    engine::Object& settings = Open("DPS_Measurement_Info");  // its fields are filled
    if (writes) {
      settings.GetBelow<engine::Input>()->Focus();
      world.touch.Typed("5");
    }
    Wait(0.5);
    world.touch.Press({5, 1400});
    world.touch.Release({5, 1400});
    Frames(1);
    EXPECT_EQ(PopupManager::Count(), writes ? 1u : 0u);
  }
}

TEST_F(PopupTest, TheKeysAndAClickBesideItCloseTheTopPopup) {
  SignIn();
  const auto go_back = [&] {
    Wait(0.5);
    world.touch.back_held = true;
    Frames(5);
    world.touch.back_held = false;
    Frames(1);
  };
  const auto touch_beside = [&] {
    Wait(0.5);
    world.touch.Press({5, 1400});
    world.touch.Release({5, 1400});
    Frames(1);
  };
  Open("보스패턴정보");
  Open("보스패턴정보");
  go_back();
  EXPECT_EQ(PopupManager::Count(), 1u);
  touch_beside();
  EXPECT_EQ(PopupManager::Count(), 0u);

  PopupManager::Open_PopUP("보스패턴정보");
  Wait(1);
  touch_beside();
  EXPECT_EQ(PopupManager::Count(), 1u) << "what comes by itself closes only by its buttons";
  go_back();

  Open("보스패턴정보");
  Open("보스패턴정보");
  Wait(0.5);
  for (const size_t open : {1, 1, 0}) {
    world.touch.Confirmed();
    Wait(0.15);
    world.clock().Advance(1);  // as where a slow machine shows nothing meanwhile
    EXPECT_EQ(PopupManager::Count(), open) << "the second of two quick ones was meant for the first";
  }

  {
    const engine::ByHand hand;
    ConfirmBox{.text = "?"}.Open();  // without an ×
  }
  go_back();
  EXPECT_EQ(PopupManager::Count(), 0u) << "as by its refusal";

  go_back();
  EXPECT_EQ(TopPopup(), "게임종료");
  go_back();
  EXPECT_EQ(PopupManager::Count(), 0u);

  ShowError("code", "message");
  go_back();
  EXPECT_EQ(PopupManager::Count(), 1u) << "and nothing opens below an error, unseen";
}

TEST_F(PopupTest, WhatWasMeantForOneThatHasClosedByItselfDoesNothingBelow) {
  const engine::Object& below = Open("게임종료");
  const engine::Vec2 stay = ScreenPlace(below.GetAllBelow<engine::Button>().back()->object(), world.camera);
  const auto act = [&] {
    world.touch.Press(stay);
    world.touch.Release(stay);
    world.touch.Confirmed();
    world.touch.back_held = true;
    Frames(1);
    world.touch.back_held = false;
    Frames(1);
  };
  for (const char* expected : {"게임종료", ""}) {
    Wait(1);
    PopupManager::Open_PopUP("보스패턴정보");
    Frames(1);
    if (!*expected) PopupManager::Close_PopUp();
    PopupManager::Close_PopUp();
    act();
    EXPECT_EQ(TopPopup(), expected);
  }
  Wait(1);
  act();
  EXPECT_EQ(TopPopup(), "게임종료") << "now he can have seen it";
}

TEST_F(PopupTest, WhoGoesOnTappingWhatHasOpenedByItselfIsHeardWithinASecond) {
  SignIn();
  PopupManager::Open_PopUP("보스패턴정보");
  Frames(1);
  const engine::Vec2 close = ScreenPlace(PopupManager::Top()->GetBelow<engine::Button>()->object(), world.camera);
  int taps = 0;
  for (; taps < 9 && PopupManager::Top(); ++taps) {
    world.touch.Press(close);
    world.touch.Release(close);
    Wait(0.25);
  }
  EXPECT_EQ(taps, 3) << "and not before he can have seen it";
}

TEST_F(PopupTest, TheExitPopupTakesATapAlsoWhenAskedForWhileASceneFadesIn) {
  StartInMainScene();  // which has asked what it had to
  game.InStartFadeAnim("MainScene");
  WaitUntil([&] { return world.SceneName() == "MainScene" && !world.input_rests; });
  world.touch.back_held = true;
  Frames(1);
  world.touch.back_held = false;
  WaitUntil([&] { return TopPopup() == "게임종료"; });
  Tap("계속하기");
  EXPECT_NE(TopPopup(), "게임종료");
}

TEST_F(PopupTest, TheBossPatternsCountOnceForTheirAchievement) {
  SignIn();
  const auto open = [&] { Tap(Open("보스패턴정보"), "확인"); };
  Achievements::Achievement& collector = game.Of<Mission>().Of(AchievementType::정보수집가);
  collector.IsClear = true;  // its reward was claimed
  open();
  EXPECT_EQ(collector.Count, 0);
  collector.IsClear = false;
  open();
  open();
  EXPECT_EQ(collector.Count, 1);
  EXPECT_EQ(PopupManager::Count(), 0u);
}

TEST(ChangeUnit, ShowsTheTwoHighestGroups) {
  const struct {
    const char *number, *korean, *english;
  } cases[]{{"0", "0", "0"},
            {"9999", "9999", "9999"},
            {"12345", "1만2345", "1.2345A"},
            {"10000", "1만", "1A"},
            {"100001", "10만1", "10.0001A"},
            {"1230345", "123만345", "123.0345A"},
            {"500009999", "5억", "5B"},
            {"123456789012", "1234억5678만", "1234.5678B"},
            {"10000000000000000", "1경", "1D"},
            {"-12345", "-1만2345", "-1.2345A"}};
  engine::Texts& texts = engine::Texts::Get();
  for (const auto& [number, korean, english] : cases) {
    texts.Select(engine::Texts::Language::English);
    EXPECT_EQ(Publiclibrary::Change_Unit(BigInteger(number)), english);
    texts.Select(engine::Texts::Language::Korean);
    EXPECT_EQ(Publiclibrary::Change_Unit(BigInteger(number)), korean);
  }
  EXPECT_EQ(Publiclibrary::Change_Unit(engine::Power(10, 108)), "1가");
}

}  // namespace
