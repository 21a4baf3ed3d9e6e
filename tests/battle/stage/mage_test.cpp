#include "engine/base/texts.h"
#include "game_test.h"

namespace {

using MageTest = GameTest;

TEST_F(MageTest, ComesByAfterAWhileAndSaysSomething) {
  StartInMainScene(PlayerKind::Late);
  StopTheFight();
  EXPECT_FALSE(world.FindName("법사캐릭터"));
  PassHours(3.5);
  WaitUntil([this] { return world.FindName("법사캐릭터"); });
  const auto speaks = [this] {
    const engine::Texts& texts = engine::Texts::Get();
    return std::ranges::any_of(texts.Keys("마법사대사"),
                               [&](const auto& key) { return Shows(texts.Find("마법사대사", key)); });
  };
  EXPECT_FALSE(speaks());
  WaitUntil(speaks);
}

}  // namespace
