#include "social/mail/mail.h"

#include "backend/backend.h"
#include "game_test.h"
#include "player/player_info.h"
#include "progress/attendance.h"
#include "progress/quest.h"
#include "shell/local_data.h"
#include "shell/red_dot.h"
#include "social/mail/notice_board.h"
#include "stand/scripted_game.h"
#include "store/purchases/products.h"

namespace {

using namespace engine;

class MailTest : public GameTest {
 protected:
  void Send(const std::vector<backend::MailItem>& items) {
    for (const backend::MailItem& item : items) OwnService()->SendMail(Service().InDate(), "Gift", {item});
    game.Of<Mailbox>().Server_GetPostLoad_Admin();
    Frames(3);
  }
  void Redeem(const std::string& code) {
    PopupManager::Top()->GetBelow<Input>()->Set(code);
    Tap("사용하기");
    Frames(3);
  }
  BigInteger Spinel() { return game.Of<PlayerInfo>().spinel.Get(); }
};

TEST_F(MailTest, TheWelcomeIsInThePlayersLanguageAndAnOperatorsNoticeAsWritten) {
  SignIn();
  OwnService()->Command({"notice", "add", "점검 안내"});
  for (const auto& [language, title, text] : {std::tuple{engine::Texts::Language::English, "Welcome!", "come by mail"},
                                              {engine::Texts::Language::Korean, "환영합니다!", "우편으로 드립니다"}}) {
    engine::Texts::Get().Select(language);
    Open("공지사항");
    Frames(3);
    EXPECT_TRUE(ShowsPart(title) && ShowsPart(text) && Shows("점검 안내")) << title;
    PopupManager::AllClose_PopUp();
  }
  Refuse("noticeList", 1);
  Open("공지사항");
  Frames(3);
  EXPECT_EQ(TopPopup(), "") << "an empty board would say that there are no notices";
}

TEST_F(MailTest, TheWelcomeCouponOfTheNoticePaysOnceOverRestarts) {
  SignIn();
  game.Of<NoticeBoard>().seen = false;
  game.Of<Attendance>().Attendance_CheckTime = Now();
  game.Of<Quest>().Main_Index = 1;  // before which nothing greets him
  game.Of<LocalData>().Is_Push_First = true;
  GoTo("MainScene");
  EXPECT_TRUE(ShowsPart("쿠폰 WELCOME"));
  EXPECT_TRUE(Shows("새 글"));
  Tap("×");
  EXPECT_TRUE(game.Of<NoticeBoard>().seen);
  Wait(0.5);
  PopupManager::AllClose_PopUp();  // the event's board

  Tap("⚙️");
  Tap("쿠폰");
  Refuse("useCoupon", 1, 408);
  Redeem("welcome");
  EXPECT_EQ(Notice(), GameManager::Get_InfoPopUp(InfoType::네트워크오류));
  Redeem("welcome");
  Tap("확인");
  Redeem("WELCOME");
  EXPECT_EQ(Notice(), "이미 사용한 쿠폰입니다.");
  Redeem("");
  EXPECT_EQ(Notice(), "빈칸을 채워 주세요.");
  Redeem("WELCOMF");
  EXPECT_EQ(Notice(), "사용할 수 없는 쿠폰입니다.");

  KillAndRestart();
  StopTheFight();
  const BigInteger before = Spinel();
  EXPECT_TRUE(DotRule::Waits("우편함"));
  Tap("우편함");
  Tap("받기");
  Wait(0.3);
  EXPECT_TRUE(Shows("우편 0통"));
  EXPECT_FALSE(DotRule::Waits("우편함"));
  Kill();
  SignIn();
  EXPECT_EQ(Spinel(), before + 10000);
  EXPECT_TRUE(WaitingMail().empty());
}

TEST_F(MailTest, ABoxIsEmptyOnlyOnceThatIsKnown) {
  SignIn();
  Service().faults = {{.operation = "mailList", .late = 0.5, .times = 1}};
  Open("우편함");
  EXPECT_FALSE(Shows("도착한 우편이 없습니다."));
  Wait(0.6);
  EXPECT_TRUE(Shows("도착한 우편이 없습니다."));
}

TEST_F(MailTest, WhatTheListHadNoRoomForFollowsWhenItIsEmpty) {
  SignIn();
  Send(std::vector<backend::MailItem>(101, {"spinel", 1}));
  ASSERT_EQ(WaitingMail().size(), 100);
  for (const PostItemClass& mail : WaitingMail()) ASSERT_TRUE(ReceiveEvent(mail));
  Frames(3);
  EXPECT_EQ(WaitingMail().size(), 1);
}

TEST_F(MailTest, ACouponsGoodsComeThoughTheGameIsKilledBeforeItsAnswer) {
  SignIn();
  Service().faults = {{.operation = "useCoupon", .late = backend::Fault::kNever}};
  UseCoupon("WELCOME", [](bool) {});
  Frames(3);
  EXPECT_TRUE(WaitingMail().empty());
  for (int start = 0; start < 2; ++start) {
    Kill();
    SignIn();
    ASSERT_EQ(WaitingMail().size(), 1);
    EXPECT_EQ(std::pair(WaitingMail()[0].Context, WaitingMail()[0].Price), std::pair(std::string("Coupon"), 10000));
    UseCoupon("WELCOME", [](bool) {});
    Frames(3);
  }
}

TEST_F(MailTest, MailThatIsNotReceivedWholeStays) {
  SignIn();
  const BigInteger before = Spinel();
  Send({{"spinel", 7}, {"wisdomcave", 1}});
  Refuse("transaction", 1);
  EXPECT_FALSE(ReceiveEvent(WaitingMail().at(0)));
  EXPECT_EQ(Spinel(), before);
  EXPECT_FALSE(ReceiveEvent(WaitingMail().at(1)));
  EXPECT_EQ(Notice(), GameManager::Get_InfoPopUp(InfoType::보상획득불가능));
  EXPECT_EQ(WaitingMail().size(), 2);

  const PostItemClass gift = WaitingMail().at(0);
  EXPECT_TRUE(ReceiveEvent(gift));
  EXPECT_FALSE(ReceiveEvent(gift));
  EXPECT_EQ(Spinel(), before + 7);
}

TEST_F(MailTest, AnOpenedMailboxShowsWhatHasJustCome) {
  SignIn();
  OwnService()->SendMail("", "방금 온 선물", {{"spinel", 1}});
  Open("우편함");
  Frames(5);
  EXPECT_TRUE(Shows("방금 온 선물"));
}

TEST_F(MailTest, ADoubleTapReceivesOneLetter) {
  SignIn();
  Send({{"spinel", 1}, {"spinel", 2}});
  Open("우편함");
  Tap("받기", 0);
  for (Button* button : PopupManager::Top()->GetAllBelow<Button>()) {
    if (button->label && button->label->Get() == "받기") button->Click();
  }
  Wait(0.3);
  EXPECT_TRUE(Shows("우편 1통"));
}

TEST_F(MailTest, OneHeldTouchReceivesAllLetters) {
  SignIn();
  Send({{"spinel", 1}, {"spinel", 2}, {"spinel", 4}});
  const BigInteger before = Spinel();
  Open("우편함");
  Tap("받기", 120);
  EXPECT_EQ(Spinel(), before + 7);
}

TEST_F(MailTest, TheStageRankingPaysByMailWeekAfterWeek) {
  SignIn();
  Texts::Get().Select(Texts::Language::English);
  for (int week = 1; week <= 2; ++week) {
    PassHours(1);  // in which his stage is posted
    PassDays(7);
    Frames(5);
    ASSERT_EQ(WaitingMail().size(), week);
  }
  PostItemClass mail = WaitingMail().at(0);
  EXPECT_EQ(mail.Price, 300000);
  EXPECT_EQ(TitleOf(mail), "Stage Ranking Reward");
  mail.Type = backend::MailKind::Operator;
  EXPECT_EQ(TitleOf(mail), mail.Context);
}

TEST_F(MailTest, APurchasesLetterIsReadInEitherLanguage) {
  SignIn();
  const Product& package = Product::Of("iap_event_package_beginner_1");
  using enum Texts::Language;
  for (const auto& [bought_in, read_in] : {std::pair{Korean, English}, {English, Korean}}) {
    Texts::Get().Select(bought_in);
    const std::string bought = package.Title();
    Service().Call(InsertMail({.Context = bought, .EndDate = Now().AddDays(1), .reword = "spinel", .Price = 1}));
    FetchPlayerMail();
    Frames(1);
    Texts::Get().Select(read_in);
    EXPECT_NE(package.Title(), bought);
    EXPECT_EQ(TitleOf(WaitingMail().back()), package.Title());
  }
}

TEST(ScriptedMailTest, HeReceivesAllThatCanBeReceived) {
  ScriptedGame player({}, ScriptedGame::Pace::NeverStops);
  player.knows_the_game = true;
  for (const char* item : {"spinel", "wisdomcave", "ether"}) OwnService()->SendMail("", "Gift", {{item, 5}});
  player.game.Of<Mailbox>().Server_GetPostLoad_Admin();
  player.PlayUntil(5);
  ASSERT_EQ(WaitingMail().size(), 1);
  EXPECT_EQ(WaitingMail()[0].reword, "wisdomcave");
}

}  // namespace
