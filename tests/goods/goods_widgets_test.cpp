#include "goods/goods_widgets.h"

#include "game_test.h"
#include "player/player_info.h"

namespace {

using namespace engine;

class GoodsWidgets : public GameTest {
 protected:
  PlayerInfo& player = game.Of<PlayerInfo>();
};

TEST_F(GoodsWidgets, CounterShowsWhatIsHeldAlsoAfterItWasHidden) {
  GoodsCounter* gold = nullptr;
  Object& canvas = Show([&](Ui& ui) { gold = ShowGoods(ui, Reword::골드); });
  player.gold = 12340000;
  EXPECT_EQ(gold->재화표시->Get(), "1234만");
  canvas.Hide();
  player.gold = 7;
  canvas.Show();
  EXPECT_EQ(gold->재화표시->Get(), "7");
}

TEST_F(GoodsWidgets, PriceTurnsRedWhenItIsTooDear) {
  Material_Box* price = nullptr;
  Show([&](Ui& ui) { price = PriceBox(ui); });
  price->Setting(Reword::스피넬, 10);
  EXPECT_EQ(price->재화표시->GetColor(), theme::kRed);
  player.spinel = 10;
  EXPECT_EQ(price->재화표시->GetColor(), theme::kWhite);
  price->Setting(Reword::에테르, 1);  // now another kind counts
  player.spinel = 20;
  EXPECT_EQ(price->재화표시->GetColor(), theme::kRed);
}

}  // namespace
