#include "engine/base/random.h"
#include "game_test.h"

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
    Object* popup = PopupManager::Top();
    if (popup) opened.insert(popup->name);
    const std::vector<Button*> buttons = popup ? popup->GetAllBelow<Button>() : world.FindAll<Button>();
    if (buttons.empty()) {  // a screen that another test has put in the place of a real one
      PopupManager::Close_PopUp();
      continue;
    }
    const Vec2 place = ScreenPlace(chance.Pick(buttons)->object(), world.camera);
    world.touch.Press(place);
    Frames(chance.Range(0, 10) == 0 ? 100 : 1);
    if (chance.Range(0, 4) == 0) world.touch.Move(place + Vec2{0, chance.Range(-400.f, 400.f)});
    world.touch.Release(world.touch.Point());
    Frames(5);
    if (device::QuitAsked()) {  // but he stays
      device::StayOn();
      world.input_rests = false;
    }
    if (chance.Range(0, 200) == 0) Sleep(3600);
  }
  EXPECT_GE(opened.size(), 4u) << "he got nowhere";
}

INSTANTIATE_TEST_SUITE_P(Seeds, RestlessPlayerTest,
                         testing::Combine(testing::Values(PlayerKind::New, PlayerKind::Late),
                                          testing::Range<uint64_t>(1, 4)));

}  // namespace
