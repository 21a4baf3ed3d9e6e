#include "battle/hero/player_figure.h"
#include "game_test.h"

namespace {

TEST(PlayerLook, EveryFiftyAwakeningsTheBladeGlowsInAnotherWay) {
  const auto glow = [](int awakening) { return PlayerLook{.awakening = awakening}.Glow(); };
  EXPECT_EQ(glow(49), nullptr);
  std::set<std::string> met;
  for (int level = 50; level <= 600; level += 50) {
    EXPECT_EQ(glow(level), glow(level + 49));
    EXPECT_TRUE(glow(level)->things.picture.Exists());
    met.insert(glow(level)->things.picture.Name());
  }
  EXPECT_EQ(met.size(), 12);
}

using PlayerFigureTest = GameTest;
TEST_F(PlayerFigureTest, NeitherAnEmptyHandNorWhoIsBeatenGlows) {
  PlayerFigure& figure = PlayerFigure::Make(world.Scene());
  const PlayerLook awakened{.awakening = 50};
  const auto glows = [&] {
    return std::ranges::any_of(figure.object().GetAllBelow<engine::Image>(),
                               [](const engine::Image* part) { return part->Get().Name() == "effects/glow"; });
  };
  figure.Show(awakened);
  EXPECT_TRUE(glows());
  figure.ShowUnarmed(awakened);
  EXPECT_FALSE(glows());
  figure.Show(awakened);
  EXPECT_TRUE(glows());
  figure.ShowBeaten(awakened);
  EXPECT_FALSE(glows());
}

}  // namespace
