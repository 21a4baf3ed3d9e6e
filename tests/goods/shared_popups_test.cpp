#include "game_test.h"
#include "goods/attempt_popup.h"
#include "goods/confirm_box.h"
#include "shell/public_library.h"

namespace {

using namespace engine;

BigInteger Spinel() { return Publiclibrary::재화_현재보유개수(Reword::스피넬); }

struct Whetstone : AttemptPopup {
  int level = 0;
  Offer NextOffer() const override {
    return {.name = std::to_string(level), .price = _Reword_Item{Reword::스피넬, 100}};
  }
  AttemptRun Attempt(int count) override {
    AttemptRun run;
    for (; std::ssize(run.results) < count && run.Pay(*NextOffer().price); ++level)
      run.results.push_back(AttemptResult::Success);
    return run;
  }
};
const Template kWhetstone =
    Popup<Whetstone>("whetstone", [](Ui& ui, Whetstone& popup) { AttemptScreen(ui, popup, {}); });

class SharedPopupsTest : public GameTest {
 protected:
  static void Hold(int spinel) { Publiclibrary::재화값변동(Reword::스피넬, spinel - Spinel()); }
};

TEST_F(SharedPopupsTest, ASecondTapBuysOnlyTheSameAgain) {
  StartInMainScene();
  Hold(100'000);
  BigInteger price = 100;
  int bought = 0;
  Material_Box* button = nullptr;
  Show([&](Ui& ui) { button = PriceButton(ui); });
  const auto offer = [&](const BigInteger& now) { button->Setting(Reword::스피넬, price = now); };
  const auto tap = [&] {
    const Vec2 place = ScreenPlace(button->button->object(), world.camera);
    world.touch.Press(place);
    Frames(2);
    world.touch.Release(place);
    return std::exchange(bought, 0);
  };
  offer(100);
  Wait(0.5);
  button->button->OnClick([&] { ++bought, offer(price + price / 20); });
  EXPECT_EQ(tap() + tap() + tap(), 3) << "a price that rises step by step";
  button->button->OnClick([&] { ++bought, offer(price * 30); });
  EXPECT_EQ(tap(), 1);
  EXPECT_EQ(tap(), 0) << "the next, dearer purchase slipped under the finger";
  Wait(0.4);
  EXPECT_EQ(tap(), 1);
  button->button->object().Hide();
  Frames(1);
  button->button->object().Show();
  EXPECT_EQ(tap(), 0) << "it has only just come";
}

TEST_F(SharedPopupsTest, AQuestionClosesWhenItsDayHasEnded) {
  SignIn();
  Hold(1000);
  int done = 0;
  const ConfirmBox question{.text = "?", .price = {{Reword::스피넬, 10}}, .yes = [&] { ++done; }};
  question.Open();
  Wait(0.5);
  data.local_Time = data.local_Time.Get().AddDays(1);
  Frames(2);
  EXPECT_EQ(PopupManager::Count(), 0);
  question.Open();
  Tap("확인");
  EXPECT_EQ(done, 1);
}

TEST_F(SharedPopupsTest, ARunTakesNoPressAndNoCloseUntilItsMarksHaveFallen) {
  Hold(750);
  Whetstone& popup = *Open("whetstone").Get<Whetstone>();
  Wait(0.5);
  Tap(popup.object(), "+5");
  Tap(*popup.강화);
  Tap(*popup.강화);
  Tap(*popup.head->close);
  ASSERT_EQ(PopupManager::Count(), 1);
  EXPECT_EQ(Spinel(), 250);
  EXPECT_EQ(popup.name->Get(), "0") << "the result is given away";
  Wait(1.5);
  EXPECT_EQ(popup.name->Get(), "5");
  EXPECT_EQ(popup.totals->GetAllBelow<Text>().back()->Get(), "-500");

  Tap(*popup.강화);  // two can be paid
  Wait(1.5);
  Tap(*popup.강화);  // and then none, which leaves the marks
  EXPECT_EQ(popup.강화성공여부패널->Children().size(), 2);
  EXPECT_EQ(Spinel(), 50);
  Tap(*popup.head->close);
  EXPECT_EQ(PopupManager::Count(), 0);
}

TEST_F(SharedPopupsTest, AConfirmBoxAnswersOnceAndRefusesAYesThatCannotBePaid) {
  const struct {
    int held;
    const char *tapped, *answer;
    size_t open;
  } cases[]{{500, "확인", "yes", 0}, {500, "취소", "no", 0}, {499, "확인", "", 1}};
  for (const auto& row : cases) {
    Hold(row.held);
    std::string answer;
    ConfirmBox{.price = {{Reword::스피넬, 500}}, .yes = [&] { answer += "yes"; }, .no = [&] { answer += "no"; }}.Open();
    Wait(0.5);
    Tap(*PopupManager::Top(), row.tapped);
    EXPECT_EQ(answer, row.answer);
    EXPECT_EQ(PopupManager::Count(), row.open);
    EXPECT_EQ(Spinel(), row.held);
  }
}

}  // namespace
