#include <gtest/gtest.h>

#include "engine/base/random.h"
#include "engine/motion/animator.h"
#include "engine/motion/effect.h"
#include "engine/motion/tween.h"
#include "engine/objects/world.h"

namespace engine {
namespace {

class MotionTest : public testing::Test {
 protected:
  void Wait(double seconds) {
    for (int i = 0; i < std::lround(seconds / kFrameTime); ++i) world.Frame();
  }
  Clock clock;
  World world{clock};
};

TEST_F(MotionTest, TweensFollowEachOtherAndEnd) {
  Object& object = world.Scene().NewChild();
  int ended = 0;
  const Tween tween = Tween::MoveTo(object, {4, 0}, 1, Ease::Linear)
                          .With(Tween::FadeTo(object, 0, 0.5f))
                          .Then(Tween::ScaleTo(object, {2, 2}, 1, Ease::Linear))
                          .AtEnd([&] { ++ended; });
  Wait(0.2);
  EXPECT_EQ(object.position.x, 0) << "it waits to be played";
  tween.Play();
  Wait(0.5);
  EXPECT_NEAR(object.position.x, 2, 0.1);
  EXPECT_NEAR(object.alpha, 0, 0.05);
  EXPECT_EQ(object.scale.x, 1);
  world.SetTimeScale(0);
  Wait(1);
  EXPECT_NEAR(object.position.x, 2, 0.1);
  world.SetTimeScale(1);
  object.Hide();
  Wait(1.6);
  EXPECT_EQ(object.position.x, 4);
  EXPECT_EQ(object.scale.x, 2);
  EXPECT_EQ(ended, 1);
  EXPECT_FALSE(tween.IsPlaying());

  const Tween real = Tween::MoveBy(object, {1, 0}, 0.5f, Ease::Linear).RealTime().Loop(2, true).Delay(0.5f).Play();
  world.SetTimeScale(0);
  Wait(0.4);
  EXPECT_EQ(object.position.x, 4);
  Wait(0.55);
  EXPECT_NEAR(object.position.x, 5, 0.15);
  Wait(0.6);
  EXPECT_NEAR(object.position.x, 4, 0.01);
  real.Restart();
  object.Destroy();
  Wait(0.1);
  EXPECT_FALSE(real.IsPlaying());
}

TEST_F(MotionTest, TweensTurnShakeAndCount) {
  Object& object = world.Scene().NewChild();
  object.position = {1, 2};
  double shown = 0;
  Tween::TurnTo(object, 90, 1).With(Tween::Shake(object, 0.5f, 1)).Play();
  Tween::Count(object, 100, 300, 1, [&](double value) { shown = value; }).Play();
  std::set<float> places;
  for (int i = 0; i < 30; ++i) {
    world.Frame();
    places.insert(object.position.x);
    EXPECT_NEAR(object.position.x, 1, 0.5);
  }
  EXPECT_GT(places.size(), 20u);
  EXPECT_GT(shown, 100);
  EXPECT_LT(shown, 300);
  Wait(0.6);
  EXPECT_NEAR(object.position.x, 1, 1e-4);
  EXPECT_NEAR(object.position.y, 2, 1e-4);
  EXPECT_EQ(object.rotation, 90);
  EXPECT_EQ(shown, 300);
}

TEST_F(MotionTest, APictureKnowsWhatItCoversInTheWorld) {
  Object& object = world.Scene().NewChild();
  object.position = {3, 1};
  object.scale = {-2, 1};  // a mirror changes nothing
  object.rotation = 90;
  const Rect bounds = object.Add<Image>("effects/glow", Vec2{1, 3}).Bounds();
  EXPECT_NEAR(bounds.width, 3, 1e-4);
  EXPECT_NEAR(bounds.height, 2, 1e-4);
  EXPECT_NEAR(bounds.x, 1.5, 1e-4);
  EXPECT_NEAR(bounds.y, 0, 1e-4);
}

TEST(Random, EachPurposeHasAStreamOfItsOwn) {
  const auto drops = [](uint64_t seed, bool with_fights) {
    SeedChance(seed);
    std::vector<uint64_t> drawn;
    while (drawn.size() < 5) {
      const uint64_t hit = with_fights ? Chance("hits").Next() : 0;
      drawn.push_back(Chance("drops").Next());
      EXPECT_NE(drawn.back(), hit);
    }
    return drawn;
  };
  const std::vector<uint64_t> alone = drops(1, false);
  EXPECT_EQ(drops(1, true), alone);
  EXPECT_NE(drops(2, false), alone);
}

TEST(Random, AWeightedPickAlwaysGivesARow) {
  Random random;
  std::array<int, 3> drawn{};
  for (int i = 0; i < 4000; ++i) ++drawn[random.PickWeighted(std::array{1.0, 0.0, 3.0})];
  EXPECT_NEAR(drawn[0], 1000, 120);
  EXPECT_EQ(drawn[1], 0);
  EXPECT_EQ(random.PickWeighted(std::array{0.0, 0.0}), 1u);
}

TEST_F(MotionTest, ASequenceLoopsAsItBegan) {
  Object& object = world.Scene().NewChild();
  Tween::MoveTo(object, {1, 0}, 0.5f, Ease::Linear)
      .Then(Tween::MoveTo(object, {1, 1}, 0.5f, Ease::Linear))
      .Loop(3, true)
      .Play();
  const Vec2 way[]{{0.5f, 0}, {1, 0.5f}, {1, 0.5f}, {0.5f, 0}, {0.5f, 0}, {1, 0.5f}};
  Wait(0.25);
  for (const Vec2 place : way) {
    EXPECT_NEAR(object.position.x, place.x, 0.05);
    EXPECT_NEAR(object.position.y, place.y, 0.05);
    Wait(0.5);
  }
  EXPECT_EQ(object.position, (Vec2{1, 1}));
}

TEST_F(MotionTest, ATweenLeavesOutWhatIsGone) {
  Object& one = world.Scene().NewChild();
  Object& other = world.Scene().NewChild();
  Tween::MoveTo(one, {1, 0}, 1, Ease::Linear).With(Tween::MoveTo(other, {1, 0}, 1)).Play();
  Wait(0.5);
  other.Destroy();
  Wait(0.6);
  EXPECT_EQ(one.position.x, 1);
}

TEST_F(MotionTest, AnAnimatorCallsEachMomentOnceARound) {
  std::string told;
  Animator* animator = nullptr;
  world.Scene().NewChild("", [&](Object& object) {
    animator = &object.Add<Animator>();
    const auto tell = [&](const char* word) { return [&told, word] { told += word; }; };
    animator->AddState({.name = "run", .clips = {{.length = 1, .loop = true}}, .entered = tell("R")});
    animator->AddState({.name = "strike",
                        .clips = {{.length = 0.5f, .calls = {{0.1f, tell("a")}, {0.4f, tell("b")}}},
                                  {.length = 0.5f, .calls = {{0.2f, tell("c")}}}},
                        .variant = "kind",
                        .speed = "speed",
                        .left = tell("!")});
    animator->AddWay({.from = "run", .to = "strike", .conditions = {{"attack"}}});
    animator->AddWay({.from = "strike", .to = "run", .at_end = true});
  });
  EXPECT_EQ(told, "R");
  animator->SetTrigger("unknown");
  animator->SetTrigger("attack");
  Wait(0.3);
  EXPECT_TRUE(animator->Is("strike"));
  EXPECT_EQ(animator->Length(), 0.5f);
  Wait(0.4);
  EXPECT_EQ(told, "Rab!R") << "the trigger was used up";
  told.clear();
  animator->SetWhole("kind", 1);
  animator->SetFloat("speed", 30);
  animator->SetTrigger("attack");
  Wait(0.2);
  EXPECT_EQ(told, "c!R") << "a call comes even when a frame is longer than the clip";
}

TEST_F(MotionTest, AnEffectTellsWhetherItPlays) {
  Effect& effect = world.Scene().NewChild().Add<Effect>(EffectLook{.picture = "✨", .life = 0.5f}, false);
  EXPECT_FALSE(effect.IsPlaying());
  effect.PlayAt({1, 2});
  EXPECT_EQ(effect.object().position, (Vec2{1, 2}));
  Wait(0.4);
  EXPECT_TRUE(effect.IsPlaying());
  Wait(0.2);
  EXPECT_FALSE(effect.IsPlaying());
}

TEST_F(MotionTest, TheCameraFollowsAndFitsAnyWindow) {
  Object& object = world.Scene().NewChild();
  object.position = {3, 5};
  world.camera.follow = &object;
  world.Frame();
  const Vec2 middle = world.camera.ToScreen() * Vec2{3, 5};
  EXPECT_NEAR(middle.x, kScreen.x / 2, 0.01);
  EXPECT_NEAR(middle.y, kScreen.y / 2, 0.01);
  EXPECT_LT((world.camera.ToScreen() * Vec2{3, 6}).y, middle.y) << "up is up";
  const Matrix wide = Letterbox({2000, 740});
  EXPECT_EQ((wide * Vec2{0, 0}).y, 0);
  EXPECT_EQ((wide * kScreen).x - (wide * Vec2{0, 0}).x, 360);
  EXPECT_EQ((wide * Vec2{360, 0}).x, 1000);
}

TEST_F(MotionTest, TheCameraStillShakesAfterAWeek) {
  world.camera.Step(7 * 24 * 3600);
  world.camera.Shake(1, 10);
  std::set<int> sides;  // of the middle, to which the world swings
  for (int frame = 0; frame < 30; ++frame) {
    world.Frame();
    sides.insert((world.camera.ToScreen() * Vec2{}).x < kScreen.x / 2 ? -1 : 1);
  }
  EXPECT_EQ(sides.size(), 2);
}

}  // namespace
}  // namespace engine
