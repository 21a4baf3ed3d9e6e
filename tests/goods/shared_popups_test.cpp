#include "game_test.h"
#include "goods/attempt_popup.h"
#include "goods/confirm_box.h"
#include "shell/public_library.h"

namespace {

using namespace engine;

BigInteger Spinel() { return Publiclibrary::재화_현재보유개수(Reword::스피넬); }

struct Whetstone : AttemptPopup {
  int level = 0;
  Offer NextOffer() const override { return {.name = std::to_string(level)}; }
  AttemptPress Attempts(int count) override {
    const _Reword_Item price{Reword::스피넬, 100};
    return AttemptPress::Of({.at_most = MostOf(count, [&](int) { return NextAttempt{price}; })},
                            [=, this](AttemptRun& run) {
                              for (; std::ssize(run.results) < count && run.Pay(price); ++level)
                                run.results.push_back(AttemptResult::Success);
                            });
  }
};
const Template kWhetstone =
    Popup<Whetstone>("whetstone", [](Ui& ui, Whetstone& popup) { AttemptScreen(ui, popup, {}); });

class SharedPopupsTest : public GameTest {
 protected:
  static void Hold(int spinel) { Publiclibrary::재화값변동(Reword::스피넬, spinel - Spinel()); }
};

TEST_F(SharedPopupsTest, APressOfSeveralAttemptsTakesAtMostWhatItSaid) {
  SignIn(PlayerKind::Late);
  int made = 0;
  for (const char* name : {"무기강화팝업", "무기각성강화팝업", "영혼각성강화팝업", "초월각성강화팝업",
                           "불멸각성강화팝업", "방어구강화팝업", "펫강화팝업", "펫모리강화팝업", "용병강화"}) {
    AttemptPopup& popup = *Open(name).Get<AttemptPopup>();
    for (size_t amount = 0; amount < popup.버튼선택들->Count(); ++amount) {
      popup.버튼선택들->Select(static_cast<int>(amount));
      const std::vector<_Reword_Item> said = popup.price->Price();
      const AttemptRun run = popup.Attempts(popup.버튼선택들->Get_ChangeNum()).Run();
      made += static_cast<int>(run.results.size());
      for (const _Reword_Item& spent : run.spent) {
        const auto part = std::ranges::find(said, spent.reword, &_Reword_Item::reword);
        EXPECT_TRUE(part != said.end() && spent.Count <= part->Count)
            << name << " " << EnumName(spent.reword) << " " << spent.Count;
      }
      popup.Show_Info();
    }
    popup.Close();
  }
  EXPECT_GT(made, 60);
}

TEST_F(SharedPopupsTest, AQuestionSellsOnlyWhatItShowed) {
  SignIn();
  Hold(1000);
  int price = 10, done = 0;
  const ConfirmBox question{
      .text = "?", .action = [&] { return PaidAction{.price = {{Reword::스피넬, price}}, .change = [&] { ++done; }}; }};
  const auto answer = [&](const std::function<void()>& meanwhile) {
    question.Open();
    Wait(0.5);
    meanwhile();
    if (PopupManager::Top()) Tap("확인");
    EXPECT_EQ(PopupManager::Count(), 0);
    return std::exchange(done, 0);
  };
  EXPECT_EQ(answer([] {}), 1);
  EXPECT_EQ(answer([&] { price = 20; }), 0);
  EXPECT_EQ(answer([&] {
              game.Of<GameClock>().time = Now().AddDays(1);
              Frames(1);
            }),
            0);
  Hold(19);
  question.Open();
  EXPECT_TRUE(Told(InfoType::재화부족));
  EXPECT_EQ(PopupManager::Count(), 0);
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

  EXPECT_EQ(popup.price->재화표시->Get(), "500");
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
    int left;  // when he answers
    const char *tapped, *answer;
    size_t open;
  } cases[]{{500, "확인", "yes", 0}, {500, "취소", "no", 0}, {499, "확인", "", 1}};
  for (const auto& row : cases) {
    Hold(500);
    std::string answer;
    ConfirmBox{.price = {{Reword::스피넬, 500}}, .yes = [&] { answer += "yes"; }, .no = [&] { answer += "no"; }}.Open();
    Wait(0.5);
    world.touch.Confirmed();  // which is no answer
    Hold(row.left);
    Tap(*PopupManager::Top(), row.tapped);
    EXPECT_EQ(answer, row.answer);
    EXPECT_EQ(PopupManager::Count(), row.open);
    EXPECT_EQ(Spinel(), row.left);
  }
}

}  // namespace
