#include "game_test.h"
#include "progress/quests/quest_finger.h"
#include "server/time_away.h"
#include "shell/parts/amount_picker.h"
#include "shell/parts/cards.h"
#include "shell/parts/odds_list.h"
#include "shell/parts/reveal.h"
#include "shell/parts/time_left.h"

namespace {

using namespace engine;

class PartsTest : public GameTest {
 protected:
  template <typename F>
  auto& Make(F make) {
    std::invoke_result_t<F, Ui&> made = nullptr;
    Show([&](Ui& ui) { ui.Column({.width = 600}, [&] { made = make(ui); }); });
    Frames(1);
    return *made;
  }
};

TEST_F(PartsTest, APickerStepsOnceATapAndStaysInItsRange) {
  AmountPicker& picker = Make([](Ui& ui) { return AmountSlider(ui); });
  int told = 0;
  picker.on_change = [&](int amount) { told = amount; };
  picker.SetRange(1, 6);
  Tap(*picker.MinusBtn);
  EXPECT_EQ(told, 1);
  Tap(*picker.PlusBtn);
  Tap(*picker.PlusBtn, 8);  // as long as a finger takes
  EXPECT_EQ(told, 3);
  Tap(*picker.PlusBtn, 120);
  EXPECT_EQ(told, 6);
  picker.SetRange(1, 0);
  EXPECT_EQ(told, 0);
}

TEST_F(PartsTest, APickerIsExactWhereItsSliderIsNot) {
  AmountPicker& picker = Make([](Ui& ui) { return AmountSlider(ui); });
  picker.SetRange(1, 2'000'000'001);
  picker.slider->Set(picker.slider->Max());
  EXPECT_EQ(picker.Amount(), 2'000'000'001);
  picker.slider->Set(picker.slider->Max() / 2);
  EXPECT_EQ(picker.Amount(), 45'000) << "small amounts have as much room as great ones";
  picker.Set(1'000'000'003);
  Tap(*picker.MinusBtn);
  EXPECT_EQ(picker.Amount(), 1'000'000'002);
}

TEST_F(PartsTest, ALevelCellOffersItsButtonOnlyWhileItIsOpenAndNotFull) {
  Button* buy = nullptr;
  LevelCell& cell = Make([&](Ui& ui) { return LevelRow(ui, [&] { buy = ui.Button("+1"); }); });
  const auto reached = [&](const LevelCell::Face& face) {
    cell.Show(face);
    const Graphic* touched =
        FindTouched(ScreenPlace(buy->object(), world.camera), world.Kept(), world.Scene(), world.camera);
    return touched && touched->object().GetAbove<Button>() == buy;
  };
  EXPECT_FALSE(reached({.level = 0, .max_level = 10, .lock = "Lv.5"}));
  EXPECT_TRUE(reached({.level = 9, .max_level = 10}));
  EXPECT_FALSE(reached({.level = 10, .max_level = 10, .now = "5%", .next = "6%"}));
  EXPECT_EQ(cell.values->Get(), "5%");
}

TEST_F(PartsTest, TheLastCardOfALongMenuOpensOnceItsLockHasGone) {
  std::string lock = "Lv.5";
  int opened = 0;
  const std::vector<MenuEntry> entries(
      14, {.face = [&] { return MenuCard::Face{.lock = lock}; }, .open = [&] { ++opened; }});
  Button& last = *Make([&](Ui& ui) { return MenuCards(ui, entries, 2); }).object().GetAllBelow<Button>().at(13);
  last.Click();
  EXPECT_EQ(opened, 0);
  lock.clear();
  Wait(4);
  Tap(last);
  EXPECT_EQ(opened, 1);
}

TEST_F(PartsTest, AMenuOpensAtItsFirstDot) {
  std::vector<MenuEntry> entries;
  for (int i = 0; i < 30; ++i) entries.push_back({.face = [i] { return MenuCard::Face{.dot = i == 14 || i == 29}; }});
  const Scroll& menu = Make([&](Ui& ui) { return MenuCards(ui, entries, 2); });
  Frames(2);
  const std::vector<Button*> cards = menu.object().GetAllBelow<Button>();
  EXPECT_TRUE(CanBeTapped(*cards.at(14)));
  EXPECT_FALSE(CanBeTapped(*cards.at(0)));
}

TEST_F(PartsTest, ResultsComeInTurnAndASkipBringsTheRestOnce) {
  Reveal& reveal = Make([](Ui& ui) { return SkipButton(ui); });
  Object& last = Make([](Ui& ui) { return ui.Free({}, nullptr); });
  std::string seen;
  std::vector<Reveal::Step> steps;
  for (const char name : {'a', 'b', 'c'}) steps.push_back({.delay = 1, .shown = [&seen, name] { seen += name; }});
  steps.back().object = &last;
  world.SetTimeScale(0);
  reveal.Play(steps, [&] { seen += '.'; });
  Wait(1.5);
  EXPECT_EQ(seen, "a");
  EXPECT_EQ(last.alpha, 0);
  Tap(*reveal.skip);
  EXPECT_EQ(last.alpha, 1);
  Wait(3);
  EXPECT_EQ(seen, "abc.");

  reveal.Play(steps, [&] { seen += '!'; });
  Wait(3.2);
  EXPECT_EQ(seen, "abc.abc!");
  EXPECT_FALSE(reveal.skip->IsShown());
}

TEST_F(PartsTest, OddsAreSharesOfAllWeightsAndASmallOneIsNotZero) {
  OddsList& odds = Make([](Ui& ui) { return OddsTable(ui); });
  odds.Show({{.weight = 1}, {.weight = 499'999}, {.weight = 1'500'000}});
  std::vector<std::string> chances;
  for (const Text* text : odds.object().GetAllBelow<Text>()) {
    if (text->Get().ends_with('%')) chances.push_back(text->Get());
  }
  EXPECT_EQ(chances, (std::vector<std::string>{"0.00005%", "25%", "75%"}));
}

TEST_F(PartsTest, ACountdownTicksEachSecondAndEndsByTheGamesClock) {
  const ServerTime start = ServerTime::FromUtc(clock.Now());
  game.Of<TimeAway>().Take(start);
  TimeLeft& time = Make([](Ui& ui) { return TimeLeftPill(ui); });
  time.Until(start.AddHours(50.5));
  EXPECT_EQ(time.text->Get(), "2일 2시간");
  int ended = 0;
  time.Until(start.AddSeconds(65), [&] { ++ended; });
  Wait(2.5);
  EXPECT_EQ(time.text->Get(), "00:01:03");
  clock.Advance(3600);  // the device's clock alone ends nothing
  Frames(1);
  EXPECT_EQ(ended, 0);
  game.Of<GameClock>().time = start.AddSeconds(65);
  Frames(3);
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(time.text->Get(), "종료");
}

}  // namespace
