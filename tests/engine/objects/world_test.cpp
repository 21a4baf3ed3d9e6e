#include "engine/objects/world.h"

#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/objects/template.h"

namespace engine {
namespace {

std::string story;

// Writes down its moments.
struct Witness : Component {
  explicit Witness(std::string name) : name(std::move(name)) {}
  void Created() override { Tell("created"); }
  void Shown() override { Tell("shown"); }
  void Started() override { Tell("started"); }
  void Hidden() override { Tell("hidden"); }
  void Destroyed() override { Tell("destroyed"); }
  void Tell(const std::string& moment) const { story += name + " " + moment + "; "; }
  std::string name;
};

class WorldTest : public testing::Test {
 protected:
  WorldTest() { story.clear(); }  // of how the last world has ended
  std::string Told() { return std::exchange(story, {}); }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) world.Frame();
  }
  Clock clock;
  World world{clock};
};

TEST_F(WorldTest, RunsTheMomentsOfAComponentInOrder) {
  Object& parent = world.Scene().NewChild("parent", [](Object& object) {
    object.NewChild("child").Add<Witness>("child");
    object.Add<Witness>("parent");
  });
  EXPECT_EQ(Told(), "parent created; parent shown; child created; child shown; ");
  Frames(2);
  EXPECT_EQ(Told(), "parent started; child started; ");
  parent.Hide();
  parent.Show();
  EXPECT_EQ(Told(), "parent hidden; child hidden; parent shown; child shown; ");
  const Ref<Witness> child = parent.GetBelow<Witness>();
  EXPECT_TRUE(child);
  parent.Destroy();
  EXPECT_FALSE(child);
  EXPECT_THROW(child->Tell(""), std::logic_error);
  EXPECT_EQ(world.Find<Witness>(), nullptr);
  EXPECT_EQ(Told(), "");
  Frames(1);
  EXPECT_EQ(Told(), "parent hidden; parent destroyed; child hidden; child destroyed; ");
}

TEST_F(WorldTest, CreatesWhatIsHiddenOnlyWhenItIsShown) {
  Object& object = world.Scene().NewChild("", [](Object& made) {
    made.Add<Witness>("a");
    made.Hide();
  });
  Frames(1);
  EXPECT_EQ(Told(), "");
  EXPECT_NE(object.Get<Witness>(), nullptr);
  object.Show();
  EXPECT_EQ(Told(), "a created; a shown; ");
  object.Get<Witness>()->Enable(false);
  EXPECT_EQ(Told(), "a hidden; ");
}

TEST_F(WorldTest, MovesToAnotherParentWithoutHiding) {
  Object& first = world.Scene().NewChild();
  Object& second = world.Scene().NewChild();
  Object& child = first.NewChild("child");
  child.position = {1, 2};
  child.Add<Witness>("a");
  Told();
  child.SetParent(second);
  EXPECT_EQ(Told(), "");
  EXPECT_EQ(child.position, (Vec2{1, 2}));
  EXPECT_TRUE(first.Children().empty());
  second.NewChild("later");
  child.ToFront();
  EXPECT_EQ(second.Child(1).name, "child");
  child.ToBack();
  EXPECT_EQ(child.Index(), 0u);
}

struct Finder : Component {
  void Created() override { found = World::Get().Find<Witness>() != nullptr; }
  static inline bool found = false;
};

TEST_F(WorldTest, FindsEverythingOfANewSceneWhileItIsCreated) {
  const Template scene(Template::Kind::Scene, "world_test scene", [](Object& root) {
    root.NewChild("first").Add<Finder>();
    root.NewChild("second").Add<Witness>("w");
  });
  Object& kept = world.Kept().NewChild("kept");
  world.Scene().NewChild("old").Add<Witness>("old");
  Frames(1);
  Told();
  world.SetTimeScale(0);
  world.LoadScene("world_test scene");
  EXPECT_EQ(Told(), "");
  Frames(1);
  EXPECT_EQ(Told(), "old hidden; old destroyed; w created; w shown; ");
  EXPECT_TRUE(Finder::found);
  EXPECT_EQ(world.TimeScale(), 1);
  EXPECT_EQ(world.SceneName(), "world_test scene");
  EXPECT_EQ(world.FindName("kept"), &kept);
  EXPECT_EQ(world.FindName("old"), nullptr);
}

struct Worker : Component {
  Routine Count(int* counter, double wait) {
    for (;;) {
      ++*counter;
      co_await Seconds(wait);
    }
  }
  Routine Outer(std::string* text) {
    *text += "a";
    co_await Inner(text);
    *text += "d";
    try {
      co_await Failing();
    } catch (const std::exception&) {
      *text += "!";
    }
  }
  Routine Inner(std::string* text) {
    *text += "b";
    co_await NextFrame();
    *text += "c";
  }
  Routine Failing() {
    co_await NextFrame();
    throw std::runtime_error("failed");
  }
};

TEST_F(WorldTest, RoutinesRunToTheirWaitsAndEndWithTheirOwner) {
  Worker& worker = world.Scene().NewChild().Add<Worker>();
  int fast = 0, slow = 0;
  const auto first = worker.Start(worker.Count(&fast, 0.1));
  auto second = worker.Start(worker.Count(&slow, 0.5));
  EXPECT_EQ(fast, 1);
  Frames(60);
  EXPECT_EQ(fast, 11);
  EXPECT_EQ(slow, 3);
  second.Stop();
  second.Stop();
  Frames(60);
  EXPECT_EQ(slow, 3);
  worker.object().Hide();
  worker.object().Show();
  EXPECT_FALSE(first.Running());
  Frames(60);
  EXPECT_EQ(fast, 21);

  std::string text;
  worker.Start(worker.Outer(&text));
  EXPECT_EQ(text, "ab");
  Frames(1);
  EXPECT_EQ(text, "abcd");
  Frames(1);
  EXPECT_EQ(text, "abcd!");

  bool flag = false;
  int calls = 0;
  worker.Start([&, kept = std::string("a text that is kept")]() -> Routine {
    co_await Until{[&] { return flag; }};
    calls += static_cast<int>(kept.size());
  });
  Frames(3);
  EXPECT_EQ(calls, 0);
  flag = true;
  Frames(1);
  EXPECT_EQ(calls, 19);
}

TEST_F(WorldTest, ARoutineMayStartWithItsComponent) {
  struct Early : Component {
    Early(int& count, bool hides) : count(count), hides(hides) {}
    void Created() override {
      Start([this]() -> Routine {
        for (;; ++count) co_await NextFrame();
      });
      if (hides) object().Hide();
    }
    int& count;
    bool hides;
  };
  int shown = 0, hidden = 0;
  world.Scene().NewChild().Add<Early>(shown, false);
  world.Scene().NewChild().Add<Early>(hidden, true);
  Frames(3);
  EXPECT_EQ(shown, 3);
  EXPECT_EQ(hidden, 0);
}

TEST_F(WorldTest, AnErrorInAConditionIsTheRoutinesOwn) {
  Worker& worker = world.Scene().NewChild().Add<Worker>();
  bool fails = false;
  std::string text;
  const auto handle = worker.Start([&]() -> Routine {
    const auto condition = [&] { return fails ? throw std::runtime_error("no answer") : false; };
    try {
      co_await Until{condition};
    } catch (const std::exception& error) {
      text = error.what();
    }
    co_await Until{condition};
  });
  Frames(2);
  fails = true;
  ExpectErrors expected;
  Frames(5);
  EXPECT_EQ(text, "no answer");
  EXPECT_EQ(expected.errors.size(), 1u);
  EXPECT_FALSE(handle.Running());
}

TEST_F(WorldTest, GameTimeStopsAndRealTimeGoesOn) {
  Worker& worker = world.Scene().NewChild().Add<Worker>();
  int game = 0, real = 0, called = 0;
  worker.Start(worker.Count(&game, 0.5));
  worker.Start([&]() -> Routine {
    co_await RealSeconds(100);
    ++real;
  });
  worker.After(0.5, [&] { ++called; });
  world.SetTimeScale(0);
  Frames(60);
  EXPECT_EQ(game, 1);
  clock.Advance(100);  // the app slept
  Frames(1);
  EXPECT_EQ(real, 1);
  EXPECT_EQ(called, 0);
  world.SetTimeScale(2);
  Frames(30);
  EXPECT_EQ(game, 3);
  EXPECT_EQ(called, 1);
}

TEST_F(WorldTest, WhatIsPutIntoADestroyedObjectGoesWithIt) {
  Object& object = world.Scene().NewChild();
  Object& moved = world.Scene().NewChild();
  moved.Add<Witness>("moved");
  object.NewChild();
  Told();
  object.Destroy();
  moved.SetParent(object);
  object.NewChild().Add<Witness>("late");
  object.DestroyChildren();
  Frames(1);
  EXPECT_TRUE(Told().ends_with("late hidden; late destroyed; moved hidden; moved destroyed; "));
  EXPECT_EQ(world.Find<Witness>(), nullptr);
}

struct Steps : Component {
  void FixedStep() override { ++fixed; }
  void Frame() override {
    ++frames;
    if (throws) throw std::runtime_error("in a frame");
  }
  int fixed = 0, frames = 0;
  bool throws = false;
};

TEST_F(WorldTest, AnErrorEndsOnlyItsHandler) {
  Steps& bad = world.Scene().NewChild().Add<Steps>();
  Steps& good = world.Scene().NewChild().Add<Steps>();
  bad.throws = true;
  ExpectErrors expected;
  Frames(60);
  EXPECT_EQ(good.frames, 60);
  EXPECT_EQ(good.fixed, 50);
  EXPECT_EQ(bad.frames, 60);
  EXPECT_EQ(expected.errors.size(), 60u);
}

TEST_F(WorldTest, FollowsSignalsWhileShown) {
  Signal<int> signal;
  Property<int> property{3};
  struct Follower : Component {
    Follower(Signal<int>& s, Property<int>& p) : signal(s), property(p) {}
    void Created() override {
      WhileShown(signal, [this](int value) { told += value; });
      WhileShown(property, [this](int value) { seen = value; });
    }
    Signal<int>& signal;
    Property<int>& property;
    int told = 0, seen = 0;
  };
  Follower& follower = world.Scene().NewChild().Add<Follower>(signal, property);
  EXPECT_EQ(follower.seen, 3);
  signal(2);
  follower.object().Hide();
  signal(10);
  property = 5;
  EXPECT_EQ(follower.told, 2);
  EXPECT_EQ(follower.seen, 3);
  follower.object().Show();
  EXPECT_EQ(follower.seen, 5);
  signal(1);
  EXPECT_EQ(follower.told, 3);
  follower.Destroy();
  EXPECT_FALSE(signal.HasFollowers());
}

TEST_F(WorldTest, AHandlerMayHideItsComponentAsSoonAsItFollows) {
  struct Follower : Component {
    explicit Follower(Property<int>& p) : property(p) {}
    void Created() override {
      WhileShown(property, [this](int value) { object().Show(value > 0); });
      WhileShown(property, [this](int) { ++told; });
    }
    void Shown() override { ++shown; }
    Property<int>& property;
    int told = 0, shown = 0;
  };
  Property<int> property{0};
  Follower& follower = world.Scene().NewChild().Add<Follower>(property);
  EXPECT_FALSE(property.Changed.HasFollowers());
  EXPECT_EQ(follower.shown, 0);
  property = 1;
  follower.object().Show();
  EXPECT_EQ(follower.shown, 1);
  EXPECT_EQ(follower.told, 1);
}

// Changes the tree at random in each of its moments, which have to come in their order all the same.
struct Chaos : Component {
  enum { New, Created_, Shown_, Hidden_, Destroyed_ } last = New;
  bool started = false;
  static inline Random random;
  static inline int alive = 0, left = 0;
  static inline Property<int> followed{0};

  void Created() override {
    Expect(last == New);
    last = Created_;
    ++alive;
    WhileShown(followed, [this](int) { Act(true); });
    Start([this]() -> Routine {
      for (;;) {
        co_await Seconds(0.05);
        Act(last == Shown_);
      }
    });
    Act(true);
  }
  void Shown() override {
    const bool in_time = last == Created_ || last == Hidden_;
    last = Shown_;
    Act(in_time && object().IsVisible());
  }
  void Started() override { Act(last == Shown_ && !std::exchange(started, true)); }
  void FixedStep() override { Act(last == Shown_ && started); }
  void Frame() override { Act(last == Shown_ && started); }
  void LateFrame() override { Act(last == Shown_ && started); }
  void Hidden() override {
    const bool in_time = last == Shown_;
    last = Hidden_;
    Act(in_time);
  }
  void Destroyed() override {
    const bool in_time = last == Created_ || last == Hidden_;
    last = Destroyed_;
    --alive;
    Act(in_time);
  }

  static void Expect(bool in_time) { EXPECT_TRUE(in_time) << "a moment at a wrong time"; }
  void Act(bool in_time) {
    Expect(in_time);
    if (left > 0 && random.Range(0, 5) == 0) ChangeSomething(object());
    if (random.Range(0, 40) == 0) throw std::runtime_error("chaos");
  }
  static Object& Near(Object& object) {
    if (object.Parent()->Parent() && random.Range(0, 2) == 0) return *object.Parent();
    return object.Children().empty() ? object : *random.Pick(object.Children());
  }
  static void ChangeSomething(Object& from) {
    --left;
    Object& object = Near(from);
    Chaos* const component = object.Get<Chaos>();
    switch (random.Range(0, 10)) {
      case 0:
        return object.Hide();
      case 1:
        return object.Show();
      case 2:
        return object.Destroy();
      case 3:
        return object.DestroyChildren();
      case 4:
        followed = left;
        return;
      case 5:
        if (component) component->Enable(!component->IsEnabled());
        return;
      case 6:
        if (component) component->Destroy();
        return;
      case 7:
        if (Object& to = Near(from); &to != &object && object.Children().empty()) object.SetParent(to);
        return;
      default:
        object.NewChild("", [](Object& made) {
          made.Add<Chaos>();
          made.Show(random.Range(0, 4) > 0);
          made.NewChild().Add<Chaos>();
        });
    }
  }
};

TEST(World, KeepsTheOrderOfMomentsWhateverHandlersDo) {
  const ExpectErrors expected;
  for (int round = 0; round < 100; ++round) {
    {
      Clock clock;
      World world{clock};
      for (int frame = 0; frame < 60; ++frame) {
        Chaos::left = 30;
        Chaos::ChangeSomething(world.Scene().NewChild());
        world.Frame();
        world.Find<Chaos>();
      }
      Chaos::left = 0;
    }
    ASSERT_EQ(std::exchange(Chaos::alive, 0), 0) << "each one that was created is destroyed";
  }
}

TEST(Signal, ForgetsWhoHasLeftAlsoWhenItIsNeverRaised) {
  Signal<> signal;
  const auto kept = std::make_shared<int>();
  for (int i = 0; i < 1000; ++i) signal.Follow([kept] {}).Leave();
  EXPECT_LT(kept.use_count(), 10);
}

}  // namespace
}  // namespace engine
