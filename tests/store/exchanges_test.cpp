#include "store/shops/exchanges.h"

#include "backend/backend.h"
#include "battle/stage/stage.h"
#include "engine/base/numbers.h"
#include "game_test.h"
#include "player/player_info.h"
#include "shell/public_library.h"
#include "store/store.h"

namespace {

using namespace engine;

class ExchangeTest : public GameTest {
 protected:
  ExchangeTest() { SignIn(); }
};

TEST_F(ExchangeTest, PricesGrowWithTheDaysExchanges) {
  const struct {
    const char* popup;
    Reword pays, gets;
    int held, made, chosen;  // more may be chosen than the player can afford
    int price, gain;
    Property<int> DailyItem::* count;
  } cases[]{
      {"커버스톤교환소", Reword::스피넬, Reword::커버스톤, 70000, 0, 1, 1000, 10000,
       &DailyItem::CoverStoneChange_Count},
      {"커버스톤교환소", Reword::스피넬, Reword::커버스톤, 70000, 3, 4, 13000, 40000,
       &DailyItem::CoverStoneChange_Count},
      {"일일가공품교환소", Reword::스피넬, Reword::잔해가공품, 80000, 3, 4, 29000, 6,
       &DailyItem::ArtifactsChange_Count},
      {"일일가공품교환소", Reword::스피넬, Reword::잔해가공품, 7000, 0, 5, 5000, 2, &DailyItem::ArtifactsChange_Count},
      {"일일가공품교환소", Reword::스피넬, Reword::잔해가공품, 99999, 9, 5, 16000, 2,
       &DailyItem::ArtifactsChange_Count},
      {"가공된크리스탈교환소", Reword::크리스탈, Reword::가공된크리스탈, 25000, 0, 5, 20000, 2,
       &DailyItem::ProceedCrystalChange_Count},
      {"크리스탈교환소", Reword::가공된크리스탈, Reword::크리스탈, 9, 2, 3, 3, 30000,
       &DailyItem::NormalCrystalChange_Count},
      {"에테르변환소", Reword::에테르, Reword::정령의기운, 1649, 0, 5, 1100, 1000, nullptr},
      {"유물잔해변환소", Reword::유물잔해, Reword::잔해가공품, 900, 0, 2, 600, 2, nullptr},
      {"용병의징표변환소", Reword::바친제물, Reword::용병의징표, 90, 0, 2, 60, 200, nullptr},
  };
  for (const auto& row : cases) {
    SCOPED_TRACE(std::string(row.popup) + " from " + std::to_string(row.made));
    Hold(row.pays, row.held);
    Hold(row.gets, 0);
    if (row.count) game.Of<Store>().*row.count = row.made;
    Object& popup = Open(row.popup);
    for (int i = 1; i < row.chosen; ++i) Tap(popup, "+");
    Tap(popup, "교환하기");
    EXPECT_EQ(Held(row.pays), row.held - row.price);
    EXPECT_EQ(Held(row.gets), row.gain);
    EXPECT_EQ(PopupManager::Count(), 0);
  }
  EXPECT_EQ(game.Of<Store>().NormalCrystalChange_Count, 5);
  EXPECT_EQ(OwnService()->Logs("일일교환소").size(), 4);
}

TEST_F(ExchangeTest, NothingIsSoldOnceTheDaysExchangesAreMade) {
  Hold(Reword::스피넬, 2'000'000'000);
  game.Of<Store>().CoverStoneChange_Count = 15;
  const BigInteger stones = Held(Reword::커버스톤);
  Tap(Open("커버스톤교환소"), "교환하기");
  EXPECT_EQ(Held(Reword::스피넬), 2'000'000'000);
  EXPECT_EQ(Held(Reword::커버스톤), stones);
  EXPECT_EQ(PopupManager::Count(), 1);
}

TEST_F(ExchangeTest, WhatTheFightBringsMeanwhileIsShown) {
  Hold(Reword::스피넬, 900);
  Open("커버스톤교환소");
  EXPECT_TRUE(Shows("보유 900"));
  GameManager::Get_Reword({{Reword::스피넬, 200}});
  EXPECT_TRUE(Shows("보유 1100"));
}

TEST_F(ExchangeTest, GoldAndPlatinumFromTheirStageOn) {
  const BigInteger unit = 3 * Power(10, 177);
  Hold(Reword::골드, 2 * unit);
  Hold(Reword::백금화, 0);
  game.Of<Stage>().current_Stage.Quiet(kGoldExchangeStage - 1);
  Object& popup = Open("골드교환소");
  Tap(popup, "+");
  Tap(popup, "교환하기");
  EXPECT_EQ(game.Of<PlayerInfo>().gold, 2 * unit);

  game.Of<Stage>().current_Stage.Quiet(kGoldExchangeStage);
  Publiclibrary::재화값변동(Reword::골드, -1);  // spent while the popup shows two
  Tap(popup, "교환하기");
  EXPECT_EQ(game.Of<PlayerInfo>().gold, 2 * unit - 1);
  Publiclibrary::재화값변동(Reword::골드, 1);
  Tap(popup, "교환하기");
  EXPECT_EQ(game.Of<PlayerInfo>().gold, 0);
  EXPECT_EQ(game.Of<PlayerInfo>().platinum, 2);

  Object& back = Open("골드교환소");
  Tap(back, "백금화 → 골드");
  game.Of<PlayerInfo>().gold = game.Of<PlayerInfo>().MaxGold;  // there is no room for more
  Tap(back, "교환하기");
  EXPECT_EQ(game.Of<PlayerInfo>().platinum, 2);
  game.Of<PlayerInfo>().gold = 0;
  Tap(back, "교환하기");
  EXPECT_EQ(game.Of<PlayerInfo>().platinum, 1);
  EXPECT_EQ(game.Of<PlayerInfo>().gold, unit);
}

}  // namespace
