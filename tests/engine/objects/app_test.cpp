#include "engine/objects/app.h"

#include <gtest/gtest.h>

#include "engine/offscreen.h"

namespace {

using namespace engine;

struct BackKey : Component {
  void Frame() override { seen |= World::Get().touch.back_held; }
  bool seen = false;
};

TEST(App, SeesAPressThatIsShorterThanAFrame) {
  const Offscreen drivers(10, 10);
  Clock clock;
  World world(clock);
  App app(world, {.title = "test", .seconds = 0.1});
  const BackKey& key = world.Scene().NewChild().Add<BackKey>();
  for (const uint32_t type : {SDL_KEYDOWN, SDL_KEYUP}) {
    SDL_Event event{.type = type};
    event.key.keysym.sym = SDLK_ESCAPE;
    SDL_PushEvent(&event);
  }
  app.Run();
  EXPECT_TRUE(key.seen);
  EXPECT_FALSE(world.touch.back_held);
}

TEST(App, TakesAHeldReturnKeyForOnePress) {
  const Offscreen drivers(10, 10);
  Clock clock;
  World world(clock);
  App app(world, {.title = "test", .seconds = 0.1});
  int confirmed = 0, erased = 0;
  const Connection connections[]{world.touch.Confirmed.Follow([&] { ++confirmed; }),
                                 world.touch.Erased.Follow([&] { ++erased; })};
  for (const SDL_Keycode key : {SDLK_RETURN, SDLK_BACKSPACE}) {
    for (const uint8_t repeat : {0, 1, 1}) {
      SDL_Event event{.type = SDL_KEYDOWN};
      event.key.keysym.sym = key;
      event.key.repeat = repeat;
      SDL_PushEvent(&event);
    }
  }
  app.Run();
  EXPECT_EQ(confirmed, 1);
  EXPECT_EQ(erased, 3);
}

TEST(App, LeavesTheKeysToTheGameUntilAFieldIsEdited) {
  const Offscreen drivers(10, 10);
  Clock clock;
  World world(clock);
  App app(world, {.title = "test", .seconds = 0.1});
  EXPECT_FALSE(SDL_IsTextInputActive()) << "a Korean input method would take the letters that steer";
}

}  // namespace
