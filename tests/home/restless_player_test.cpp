#include "game_test.h"
#include "stand/restless.h"

namespace {

using namespace engine;

class RestlessPlayerTest : public GameTest, public testing::WithParamInterface<std::tuple<PlayerKind, uint64_t>> {};

// Presses whatever chance leads him to, and now and then puts the game away for an hour. Nothing of that may fail.
TEST_P(RestlessPlayerTest, FindsNoError) {
  const auto [kind, seed] = GetParam();
  StartInMainScene(kind);
  Random chance(seed);
  std::set<std::string> opened;
  for (int i = 0; i < 2000; ++i) {
    if (PopupManager::Top()) opened.insert(TopPopup());
    PressAnything(*this, chance);
    if (chance.Range(0, 200) == 0) Sleep(3600);
  }
  EXPECT_GE(opened.size(), 4u) << "he got nowhere";
}

INSTANTIATE_TEST_SUITE_P(Seeds, RestlessPlayerTest,
                         testing::Combine(testing::Values(PlayerKind::New, PlayerKind::Late),
                                          testing::Range<uint64_t>(1, 4)));

}  // namespace
