#include "modes/dungeons/sanctuary/sanctuary.h"

#include "battle/hero/player_animation.h"
#include "battle/stage/stage.h"
#include "modes/dungeons/sanctuary/forgotten_sanctuary.h"
#include "modes/fixture.h"
#include "player/player_info.h"
#include "player/stats/calculate_manager.h"
#include "server/rankings.h"

using namespace engine;

namespace {

using enum SanctuaryResult::SaveType;

struct SanctuaryTest : ModeTest {
  ForgottenSanctuary& sanctuary() { return game.Of<ForgottenSanctuary>(); }
  PlayerAnimation& hero() { return *world.Find<PlayerAnimation>(); }

  // With a hero who can neither dodge nor heal.
  void Enter() {
    StartInMainScene();
    game.Of<PlayerInfo>().swordsmanship_Level.Quiet(70'000);
    StopTheFight();
    OpenMode("잊혀진 성소");
    Tap("입장하기 (1 / 1)");
    Arrive("ForgottenSanctuary");
  }
  void WaitForCards() {
    WaitUntil([&] { return hero().Health = hero().MaxHealth * 100, TopPopup() == "잊혀진성소카드"; }, 16);
    Wait(0.6);
  }
};

TEST_F(SanctuaryTest, AScoreIsTheDigitCountAndTheFirstDigits) {
  const struct {
    const char* damage;
    int64_t score;
    const char *count, *leading;
    int exploit;
  } rows[]{{"0", 10, "0", "10", 1003},
           {"12345", 512345, "0", "512345", 1015},
           {"987654321098", 12987654321098, "12", "98765432", 1036},
           {"1E20", 211000000000000, "21", "10000000", 1063},
           {"4.5E120", 1214500000000000, "121", "45000000", 1363}};
  for (const auto& row : rows) {
    SCOPED_TRACE(row.damage);
    EXPECT_EQ(GetRankingScore(Exact(row.damage)), row.score);
    EXPECT_EQ(GetSplitRankingScore(row.score), (std::pair<std::string, std::string>(row.count, row.leading)));
    EXPECT_EQ(DamageUnitToExploit(Exact(row.damage)), row.exploit);
  }
}

TEST_F(SanctuaryTest, FourCardsAFirstPlaceAndMondaysMail) {
  Enter();
  int bonus = 0;
  for (int i = 0; i < 4; ++i) {
    WaitForCards();
    const float frozen = run().TimeLeft();
    EXPECT_THROW(Tap(*run().screen->던전나가기), std::exception);
    Tap("🚪");
    Wait(20);  // the cards wait for his answer
    Tap("계속하기");
    const auto cards = GetCardDatas();
    const CardData& card = *std::ranges::find_if(cards, [&](const CardData& each) {
      return each.type != CardType::제한시간감소 && each.type != CardType::제한시간1 &&
             Shows(each.GetCardDescription());
    });
    Tap(card.GetCardDescription());
    Tap(card.GetCardDescription());  // counts once
    bonus += card.BonusScore;
    EXPECT_EQ(run().TimeLeft(), frozen);
    WaitUntil([&] { return TopPopup().empty(); });
  }
  run().monster_->모험가_데미지축적변수 = Power(10, 60);
  run().monster_->아르카나_축적데미지피해(100, 축적데미지타입::모험가, 1);
  EXPECT_LT(*run().TotalDamage, Power(10, 60)) << "the ranking counts no arcana hits";
  hero().Health = hero().MaxHealth * 100;
  const int points = sanctuary().Exploit;
  WaitForPopup("잊혀진성소성공");
  const BigInteger raised = *run().TotalDamage * (100 + bonus) / 100;
  EXPECT_GT(raised, 0);
  EXPECT_EQ(sanctuary().DamageUnit, GetRankingScore(raised));
  EXPECT_EQ(sanctuary().Exploit, points + DamageUnitToExploit(raised));
  Tap("돌아가기");
  Arrive("MainScene");
  OpenMode("잊혀진 성소");
  WaitUntil([&] { return Shows(GetDisplayScore(raised)); });
  Tap("입장하기 (0 / 1)");
  EXPECT_TRUE(Told(InfoType::입장불가));

  for (const double hours : {6 * 24., 20.9}) {  // Sunday noon, and Monday before nine
    PassHours(hours);
    kSanctuaryEntry.Renew();
    EXPECT_FALSE(EnterSanctuary());
  }
  Json reward;
  const Json mails = Service().Call(backend::MailList(backend::MailKind::Ranking)).body.at("postList");
  for (const Json& mail : mails) {
    if (mail.at("content") == "잊혀진성소 보상") reward = mail.at("items").at(0).at("item");
  }
  EXPECT_EQ(reward, (Json{{"item", "exploit"}, {"count", 50000}}));
  PassHours(0.2);
  EXPECT_TRUE(EnterSanctuary());
  EXPECT_EQ(FinishSanctuary(1, 0).saveType, Success) << "last week's best is forgotten";
}

TEST_F(SanctuaryTest, ACardDoesWhatItSays) {
  using enum CardType;
  float time = 0;
  std::map<CardType, std::function<bool()>> untried{
      {제한시간감소, [&] { return std::abs(time - 5 - run().TimeLeft()) < 0.01f; }},
      {제한시간1, [&] { return run().TimeLeft() == 1; }},
      {모험가_방어력감소, [&] { return hero().armor == -100 && hero().magicArmor == -100; }},
      {모험가_HP1, [&] { return hero().Health == 1; }},
      {입힌데미지초기화, [&] { return Shows("피해량 -"); }},
      {보스_방어력증가, [&] { return run().monster_->Armor == 1200 && run().monster_->MagicArmor == 240; }},
      {보스_회피율증가, [&] { return run().monster_->Evasionrate == 300; }}};
  Enter();
  for (int runs = 0; runs < 40 && !untried.empty(); ++runs) {
    WaitForCards();
    time = run().TimeLeft();
    for (const CardData& card : GetCardDatas()) {
      if (!untried.contains(card.type) || !Shows(card.GetCardDescription())) continue;
      Tap(card.GetCardDescription());
      EXPECT_TRUE(untried.extract(card.type).mapped()()) << card.CardEffect;
      break;
    }
    world.LoadScene("ForgottenSanctuary");
    Frames(2);
  }
  EXPECT_TRUE(untried.empty());
}

TEST_F(SanctuaryTest, ACardIsTakenByChanceAndAFallKeepsTheEntry) {
  Enter();
  WaitUntil([&] { return hero().Health = hero().MaxHealth * 42 / 100, TopPopup() == "잊혀진성소카드"; }, 16);
  EXPECT_TRUE(Shows("42%"));
  Wait(14.6);
  EXPECT_TRUE(Shows("점수 보너스 0%"));
  WaitUntil([&] { return TopPopup().empty(); }, 2);
  EXPECT_FALSE(Shows("점수 보너스 0%"));
  EXPECT_EQ(world.TimeScale(), 1);
  hero().Health = -1;
  WaitForPopup("실패팝업");
  EXPECT_EQ(sanctuary().EntryCount, 1);
  EXPECT_TRUE(Shows("오늘의 입장 횟수는 줄지 않았습니다."));
}

TEST_F(SanctuaryTest, TheGuardianTakesSharesOfTheHerosHealth) {
  Enter();
  hero().armor = -game.Of<CalculateManager>().Get_Armor();
  hero().magicArmor = -game.Of<CalculateManager>().Get_MagicArmor();
  hero().MaxHealth = 1000;
  hero().Health = 800;
  Wait(4);  // his first attack came during the fade
  EXPECT_EQ(hero().Health, 480);
  hero().Health = 250;
  Wait(4);
  EXPECT_EQ(hero().Health, 0);
  EXPECT_EQ(run().Player_Stage_, Player_Stage::Win) << "exactly nothing left is no fall";
}

TEST_F(SanctuaryTest, NothingOfARunIsLostWhileTheServiceIsAway) {
  SignIn();
  const struct {
    bool is_away;
    int damage;
    SanctuaryResult::SaveType type;
    int64_t best;
    int exploit;
  } rows[]{{false, 1000, Success, 41500, 1012},
           {true, 90000, Later, 6135000, 1018},
           {false, 900, NotBestScore, 6135000, 1012}};
  for (const auto& row : rows) {
    SCOPED_TRACE(row.damage);
    sanctuary().EntryCount = 1;
    sanctuary().Exploit = 0;
    if (row.is_away) CutOff();
    const SanctuaryResult result = FinishSanctuary(row.damage, 50);
    RefuseNothing();
    EXPECT_EQ(result.saveType, row.type);
    EXPECT_EQ(result.exploit, row.exploit);
    EXPECT_EQ(sanctuary().Exploit, row.exploit);
    EXPECT_EQ(sanctuary().DamageUnit, row.best);
    EXPECT_EQ(sanctuary().EntryCount, 0);
  }
  KillAndRestart();
  EXPECT_EQ(OwnScore(kSanctuaryRanking), 6135000);
  PassHours(0.1);
  EXPECT_EQ(Service().Call(backend::OwnRank(kSanctuaryRanking)).Rows().at(0).at("score"), 6135000);
  EnterSanctuary();
  EXPECT_EQ(sanctuary().DamageUnit, 6135000);

  KillAndRestart(7 * 24);
  game.Of<PlayerInfo>().swordsmanship_Level.Quiet(70'000);
  sanctuary().EntryCount = 1;
  CutOff();
  EnterSanctuary();
  EXPECT_EQ(FinishSanctuary(1000, 50).saveType, Later) << "last week's best is no longer one";
  RefuseNothing();
  PassHours(0.1);
  EXPECT_EQ(OwnScore(kSanctuaryRanking), 41500);

  PassDays(7);  // within a run
  EXPECT_EQ(FinishSanctuary(900, 50).saveType, Success);
}

TEST_F(SanctuaryTest, PointsBuyKeysWithinAWeeklyLimit) {
  StartInMainScene(PlayerKind::Late);
  StopTheFight();
  sanctuary().Exploit = 39'999;
  game.Of<Stage>().GD_Ticket = 0;
  OpenMode("잊혀진 성소");
  Tap("교환소");
  Tap("7500");
  for (int i = 0; i < 5; ++i) Tap("+");
  Tap("교환하기");
  EXPECT_TRUE(Shows("(0 / 4)") && Shows("교환 완료") && !Shows("7500"));
  EXPECT_FALSE(ExchangeExploit(Reword::커버스톤, 2).Run());
  Kill();
  SignIn();
  EXPECT_EQ(game.Of<Stage>().GD_Ticket, 8);
  EXPECT_EQ(sanctuary().Exploit, 9999);
  for (const auto& [days, left] : {std::pair(6, 0), {1, 4}}) {
    PassDays(days);
    EXPECT_EQ(GetExchangeCount(Reword::황금열쇠), left);
  }
}

}  // namespace
