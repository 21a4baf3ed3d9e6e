#include "game_test.h"
#include "growth/abilities/ability_rolls.h"
#include "growth/abilities/ability_state.h"
#include "growth/abilities/ability_widgets.h"
#include "growth/abilities/limit_break.h"
#include "growth/weapon/weapon.h"
#include "player/player_info.h"
#include "player/stats/calculate_manager.h"
#include "progress/mission.h"
#include "store/shops/exchanges.h"

namespace {

using namespace engine;

struct AbilitiesTest : GameTest {
  AbilityState& Owned() { return game.Of<AbilityState>(); }
  Property<int>& Spinel() { return game.Of<PlayerInfo>().spinel; }
  Property<int>& Stones() { return game.Of<PlayerInfo>().AbilityStone; }
  std::vector<double> Limits() { return {Owned().Ability_한계돌파.begin(), Owned().Ability_한계돌파.end()}; }
  // The limits after the waiting draw has lost this option.
  std::vector<double> Without(size_t broken) {
    std::vector<double> limits = Limits();
    for (size_t i = 0; i < 3; ++i) {
      const Ablity_Struct& option = Owned().ChoiceAbility.at(i);
      if (i != broken) limits[*AbilityState::LimitBreakOf(option.Ablity_Type)] += option.Value__;
    }
    return limits;
  }
  void ExpectLimits(const std::vector<double>& expected) {
    for (size_t i = 0; i < expected.size(); ++i) EXPECT_NEAR(Limits()[i], expected[i], 0.001) << i;
  }
  void OpenFromTheMenu(std::string_view entry) {
    Tap("성장");
    Tap(entry);
  }
};

TEST_F(AbilitiesTest, HeExchangesPromotesAndRollsUntilAWantedLineComes) {
  StartInMainScene();
  StopTheFight();
  Spinel() = 500'000;
  EXPECT_FALSE(Exchange("어빌리티석교환소", 1).Run());
  game.Of<Weapon>().Weapon_Type = 17;
  for (const char* label : {"GeneralStore_Info", "상점", "일일", "어빌리티석 교환"}) Tap(label), Wait(0.3);
  world.FindName("어빌리티석교환소")->GetBelow<Slider>()->Set(30);
  Tap("교환하기");
  PopupManager::AllClose_PopUp();
  EXPECT_FALSE(Exchange("어빌리티석교환소", 1).Run());
  EXPECT_EQ(Spinel(), 179'000);

  OpenFromTheMenu("어빌리티");
  Tap("등급 승급");
  Tap("재설정");
  Tap("능력치 공격력");
  Tap("이상");
  Tap("C");
  EXPECT_EQ(Notice(), GameManager::Get_InfoPopUp(InfoType::선택불가));
  Tap("D");
  Tap("시작");
  Tap("확인");
  WaitUntil([&] { return Shows("재설정 완료"); });
  const AbilityState::Lines lines = Owned().Get_Ablity(1);
  const int spinel = Spinel();
  EXPECT_GE(game.Of<CalculateManager>().ability_Stat_Damage, 60);

  KillAndRestart();
  EXPECT_EQ(Owned().Get_Ablity(1), lines);
  EXPECT_EQ(Spinel(), spinel);
  EXPECT_EQ(Stones(), 1'500);
  EXPECT_GE(game.Of<CalculateManager>().ability_Stat_Damage, 60);
  EXPECT_EQ(game.Of<Mission>().Of(AchievementType::어빌리티갑부).Count, 1);
}

TEST_F(AbilitiesTest, RollsKeepWhatIsLockedAndNeverRepeatAType) {
  SignIn(PlayerKind::Late);
  const AbilityState::Lines& lines = Owned().Get_Ablity(1);
  EXPECT_FALSE(RollWithTicket(1, {true, true, true, true}).Run());
  EXPECT_FALSE(RollWithTicket(3, {}).Run());
  int best = 0;
  for (int i = 0; i < 60; ++i) {
    AbilityState::Lines before = lines;
    ASSERT_TRUE(RollWithTicket(1, {true, false, true, false}).Run());
    EXPECT_TRUE(lines[0] == before[0] && lines[2] == before[2]);
    best += lines[1].ablity_Rate == Ablity_Rate::SS;
    before = lines;
    EXPECT_EQ(Merit_Use_Ticket(1).Run(),
              before[1].ablity_Rate != Ablity_Rate::SS || before[3].ablity_Rate != Ablity_Rate::SS);
    ASSERT_TRUE(DeMerit_Use_Ticket(1).Run());
    EXPECT_EQ(lines[1] == before[1], before[1].ablity_Rate == Ablity_Rate::SS);
    EXPECT_NE(lines[4].Ablity_Type, before[4].Ablity_Type);
    EXPECT_LT(lines[4].Value__, 0);
    std::set<Ablity_type> types;
    for (const Ablity_Struct& line : lines) types.insert(line.Ablity_Type);
    EXPECT_EQ(types.size(), lines.size());
  }
  EXPECT_NEAR(best, 30, 12);
  EXPECT_EQ(Owned().Ability_Lock_Count, 412 + 60);
}

TEST_F(AbilitiesTest, ARunEndsAtItsBudgetOrWithTheSpinel) {
  SignIn(PlayerKind::Late);
  const struct {
    bool wishes;
    int spinel, spent;
  } rows[]{{false, 1'000'000, 2'000}, {true, 1'000'000, 102'000}, {true, 15'000, 14'000}};
  for (const auto& row : rows) {
    AutoRoll run;
    run.locks = {true, true};
    if (row.wishes) run.wishes[Ablity_type::최종치명타피해량] = Ablity_Rate::SS;  // locked at a lower grade
    Spinel() = row.spinel;
    ASSERT_TRUE(run.Begin().Run());
    while (run.Step()) continue;
    EXPECT_EQ(Spinel(), row.spinel - row.spent);
  }
}

TEST_F(AbilitiesTest, ARunThatEndsWithItsPopupIsApplied) {
  SignIn(PlayerKind::Late);
  Owned().ability_List[0][0].ablity_Rate = Ablity_Rate::S;  // locked, it keeps the wish from coming true
  Open("어빌리티");
  Tap("잠금");
  Tap("재설정");
  Tap("능력치 공격력");
  Tap("이상");
  Tap("SS");
  Tap("시작");
  Tap("확인");
  ASSERT_TRUE(Shows("재설정 중..."));
  PopupManager::Close_PopUp();
  Frames(1);
  EXPECT_NE(game.Of<CalculateManager>().ability_Gold, 220);
}

TEST_F(AbilitiesTest, ARollTellsHowMuchWeakerItHasMadeHim) {
  StartInMainScene(PlayerKind::Late);
  Owned().ability_List[0][0].Value__ = 1e6;  // stat attack
  Owned().Ability_Apply(1);
  Open("어빌리티");
  Tap("재설정");
  Tap("시작");
  Tap("확인");
  Wait(1.3);
  EXPECT_TRUE(ShowsPart("데미지 -"));
}

TEST_F(AbilitiesTest, TheSwitchWearsOnlyOwnedPresets) {
  SignIn(PlayerKind::Late);
  const Object& canvas = Show([](Ui& ui) { ui.Column({.width = 600}, [&] { AbilityPresetSwitch(ui); }); });
  Tap(canvas, "프리셋 2");
  Tap(canvas, "프리셋 3");
  EXPECT_EQ(Notice(), GameManager::Get_InfoPopUp(InfoType::사용불가));
  KillAndRestart();
  EXPECT_EQ(Owned().Ability_Apply_Number, 2);
  EXPECT_EQ(game.Of<CalculateManager>().ability_Stat_Damage, 0);
}

TEST_F(AbilitiesTest, TheSupportIsGivenOnceInALife) {
  SignIn();
  Owned().Ability_Rate = Ablity_Rate::B;
  const int before = Spinel();
  Open("어빌리티");
  Tap("지원");
  Tap("받기");
  EXPECT_FALSE(Shows("지원"));
  KillAndRestart();
  EXPECT_FALSE(ClaimAbilitySupport().Run());
  EXPECT_EQ(Spinel(), before + 162'500);
}

TEST_F(AbilitiesTest, ALimitBreakGivesTwoOptionsAndWaitsForHisChoiceWhileItsScreenIsClosed) {
  StartInMainScene(PlayerKind::Late);
  const auto second_card = [&] { Tap(GameManager::EnumToString(Owned().ChoiceAbility.at(1).Ablity_Type)); };
  const auto come_again = [&] {
    StopTheFight();
    Open("어빌리티한계돌파");
    Wait(1);
  };
  const std::pair<size_t, std::function<void()>> ends[]{{1, second_card},
                                                        {1, [&] { Sleep(600), second_card(); }},
                                                        {0, [&] { Wait(30); }},
                                                        {1, [&] { Tap("×"), Wait(60), come_again(), second_card(); }},
                                                        {0, [&] { Tap("×"), come_again(), Wait(30); }},
                                                        {1, [&] { Restart(), come_again(), second_card(); }},
                                                        {1, [&] { KillAndRestart(), come_again(), second_card(); }}};
  for (const auto& [broken, end] : ends) {
    come_again();
    const int stones = Stones();
    Tap("돌파하기");
    Wait(1);
    EXPECT_FALSE(DrawLimitBreak().Run());
    const std::vector<double> expected = Without(broken);
    end();
    Frames(2);
    KillAndRestart();
    ExpectLimits(expected);
    EXPECT_EQ(Stones(), stones - 300);
  }
}

TEST_F(AbilitiesTest, TheLastOpenStatCompletesAStageWhichIsAnnouncedOnce) {
  SignIn(PlayerKind::Late);
  for (size_t i = 0; i < Limits().size(); ++i) Owned().Ability_한계돌파[i] = 1e9;
  Owned().Ability_한계돌파[0] = 4'340;  // one short of the second stage
  Open("어빌리티한계돌파");
  for (const bool announced : {true, false}) {
    Tap("돌파하기");
    BreakOption(2);
    Wait(2);
    EXPECT_EQ(TopPopup() == "한계돌파각성알림", announced);
    if (!announced) continue;
    Wait(4);
    Tap("닫기");
  }
  EXPECT_FALSE(TranscendLimits().Run());
  for (size_t i = 0; i < Limits().size(); ++i) {
    Owned().암시장_Add[i] = 10'000'000;
    Owned().Ability_한계돌파[i] = 1e9;
  }
  const int stones = Stones();
  EXPECT_FALSE(DrawLimitBreak().Run());
  EXPECT_TRUE(TranscendLimits().Run() && TranscendLimits().Run());
  EXPECT_EQ(Stones(), stones - 150'000);
}

TEST_F(AbilitiesTest, ALevelThatShowsTheNumberOfAStageMeetsIt) {
  for (int stage = 1; stage <= AbilityState::kLastStage; ++stage) {
    for (size_t i = 0; i < Limits().size(); ++i) {
      const AbilityState::LimitBreakStat& stat = AbilityState::kLimitBreaks[i];
      const double shown = std::stod(Format("{0:0.##}", AbilityState::한계돌파각성조건(stat.type, stage)));
      Owned().암시장_Add[i] = 10'000'000;
      Owned().Ability_한계돌파[i] = stat.whole ? std::ceil(shown) : shown;
    }
    EXPECT_EQ(Owned().현재내각성가져오기(), stage);
  }
}

TEST_F(AbilitiesTest, AStageThatComesWithTheClosingIsAnnouncedAtTheNextOpening) {
  SignIn(PlayerKind::Late);
  for (size_t i = 0; i < Limits().size(); ++i) Owned().Ability_한계돌파[i] = 1e9;
  Owned().Ability_한계돌파[0] = 4'340;
  Open("어빌리티한계돌파");
  Tap("돌파하기");
  BreakOption(2);
  Tap("×");
  Open("어빌리티한계돌파");
  Frames(2);
  EXPECT_EQ(TopPopup(), "한계돌파각성알림");
}

TEST_F(AbilitiesTest, TheBlackMarketSellsOneStockADay) {
  StartInMainScene(PlayerKind::Late);
  StopTheFight();
  OpenFromTheMenu("한계 돌파");
  Tap("암시장");
  AbilityState::Lines& stock = Owned().BlackMarket_아이탬목록;
  const int spinel = Spinel(), stones = Stones(), addition = Owned().암시장_Add[0];
  for (int i = 0; i < 6; ++i) EXPECT_EQ(BlackMarket::Refresh().Run(), i < 5);
  EXPECT_EQ(Spinel(), spinel - 1'000'000);
  const Ablity_Struct best = stock[0] = {Ablity_type::능력치공격력, Ablity_Rate::SS, 45};
  EXPECT_TRUE(BlackMarket::Regrade().Run());
  EXPECT_EQ(stock[0], best);
  EXPECT_FALSE(BlackMarket::Reopen().Run());

  stock = {{best, {Ablity_type::최종공격력, {}, 51}, {Ablity_type::치명타피해량, {}, 22'335}}};
  std::vector<double> expected = Limits();
  expected[0] += 23;
  expected[1] += 25.5;
  expected[2] += 11'167;
  Tap("모두 구매");
  Tap("확인");
  KillAndRestart(1);
  ExpectLimits(expected);
  EXPECT_EQ(Owned().암시장_Add[0], addition + 45);
  EXPECT_EQ(Stones(), stones - (3'210 + 4 * 105) / 2);

  BlackMarket::Time_Check();
  EXPECT_FALSE(BlackMarket::Buy().Run() || BlackMarket::Refresh().Run() || BlackMarket::Regrade().Run());
  EXPECT_TRUE(BlackMarket::Reopen().Run() && BlackMarket::Buy().Run());
  PassHours(12);
  Open("어빌리티암시장");
  EXPECT_TRUE(BlackMarket::Refresh().Run());
  const AbilityState::Lines drawn = Owned().BlackMarket_아이탬목록;
  PassHours(24);
  EXPECT_TRUE(Owned().BlackMarket_아이탬목록 == drawn) << "he has paid for it, and it is still open";
  EXPECT_TRUE(BlackMarket::Buy().Run());
}

}  // namespace
