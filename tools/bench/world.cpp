#include <benchmark/benchmark.h>

#include "engine/base/random.h"
#include "engine/objects/app.h"
#include "engine/widgets/ui.h"

// A busy scene of 300 moving objects and 60 texts, of which half change in every frame.
namespace {

using namespace engine;

struct Mover : Component {
  void Frame() override {
    object().position.x += World::Get().DeltaTime();
    if (object().position.x > 5) object().position.x = -5;
  }
};

struct Counter : Component {
  Text* text = nullptr;
  int count = 0;
  void Frame() override { text->Set(std::to_string(++count)); }
};

struct Scene {
  Clock clock;
  World world{clock};
  Scene() {
    Random random;
    const char* pictures[]{"👹", "🐉", "🌲", "⚔️", "🪙"};
    for (int i = 0; i < 300; ++i) {
      Object& object = world.Scene().NewChild();
      object.position = {random.Range(-5.f, 5.f), random.Range(-10.f, 10.f)};
      object.Add<Image>(pictures[i % 5], Vec2{0.8f, 0.8f});
      object.Add<Mover>();
    }
    world.Scene().NewChild("canvas", [](Object& canvas) {
      canvas.SetSpace(Space::Canvas);
      Ui ui(canvas, "");
      ui.Grid(6, {.gap = 4, .fill = true}, [&] {
        for (int i = 0; i < 60; ++i) {
          Text* text = ui.Text("0", theme::kCentered);
          if (i % 2 == 0) text->object().Add<Counter>().text = text;
        }
      });
    });
    world.Frame();
  }
};

void FrameWithoutDrawing(benchmark::State& state) {
  Scene scene;
  for (auto _ : state) scene.world.Frame();
}
BENCHMARK(FrameWithoutDrawing)->Unit(benchmark::kMicrosecond);

void FrameWithDrawing(benchmark::State& state) {
  Scene scene;
  App app(scene.world, {.title = "bench"});
  for (auto _ : state) {
    scene.world.Frame();
    app.Draw();
  }
}
BENCHMARK(FrameWithDrawing)->Unit(benchmark::kMillisecond);

}  // namespace
