#include "goods/paid_action.h"

#include "game_test.h"
#include "player/player_info.h"

namespace {

class PaidActions : public GameTest {
 protected:
  PaidActions() {
    player.spinel = 10;
    player.Ether = 5;
  }
  // What the player has, and how often something was bought.
  using State = std::array<int, 4>;
  State Now() const { return {player.spinel, player.Ether, player.coverStone, bought}; }

  PaidAction Buy() {
    return {.price = {{Reword::스피넬, 4}, {Reword::에테르, 5}},
            .change = [this] { ++bought; },
            .gain = {{Reword::커버스톤, 2}}};
  }

  PlayerInfo& player = *game.playerInfo;
  int bought = 0;
};

TEST_F(PaidActions, PayChangeAndGainOnce) {
  EXPECT_TRUE(Buy().Run());
  EXPECT_EQ(Now(), (State{6, 0, 2, 1}));
  EXPECT_FALSE(Buy().Run());  // no ether is left
  EXPECT_EQ(Now(), (State{6, 0, 2, 1}));
}

TEST_F(PaidActions, ChangeNothingWhenTheyAreRefused) {
  const State before = Now();
  PaidAction barred = Buy();
  barred.conditions = {{true, InfoType::최대강화}, {false, InfoType::조건부족}};
  EXPECT_FALSE(barred.Run());

  PaidAction dear = Buy();  // each part can be paid, but not both
  dear.price = {{Reword::스피넬, 6}, {Reword::스피넬, 6}};
  EXPECT_FALSE(dear.Run());

  PaidAction wrong = Buy();
  wrong.price = {{Reword::스피넬, -6}};
  EXPECT_THROW(wrong.Run(), std::logic_error);
  EXPECT_EQ(Now(), before);
  EXPECT_TRUE(Buy().Run());  // and none of them is in the way of the next
}

TEST_F(PaidActions, DontRunWithinEachOther) {
  PaidAction action = Buy();
  action.price = {{Reword::스피넬, 1}};
  action.change = [&] {
    ++bought;
    EXPECT_FALSE(action.Run());
  };
  EXPECT_TRUE(action.Run());
  EXPECT_EQ(Now(), (State{9, 5, 2, 1}));
}

}  // namespace
