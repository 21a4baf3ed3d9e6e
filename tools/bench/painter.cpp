/*
 * Measures the painter in two ways: a whole busy screen drawn into a window, and the layout of a
 * single short text without one. The screen is drawn from back to front, and its numbers and
 * turning figures follow a frame counter.
 */
#include "engine/drawing/painter.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

namespace {

using namespace engine;

const PanelLook kCard{.top = Color::Hex(0x444c80),
                      .bottom = Color::Hex(0x333a66),
                      .border = Color::Hex(0x5a68ac),
                      .border_width = 2,
                      .radius = 18,
                      .shadow = Color::Hex(0x10142c, 0.6f),
                      .shadow_offset = 3};
const PanelLook kGold{.top = Color::Hex(0xffcb5c),
                      .bottom = Color::Hex(0xe8932c),
                      .border = Color::Hex(0xfff0b0),
                      .border_width = 2,
                      .radius = 14,
                      .shadow = Color::Hex(0x10142c, 0.6f),
                      .shadow_offset = 3};

// An outline of 0 draws the letters bare, as on the gold buttons.
void DrawText(Painter& painter, const std::string& text, Vec2 place, float size, Color color, float outline = 1.5f) {
  const TextLook look{.size = size, .color = color, .outline_width = outline, .align = Align::Center};
  painter.Draw(*LayOutText(text, look), Matrix::Move(place));
}

// As much as the fullest screen of the game shows: scenery, figures, and lists with pictures and numbers that change.
void DrawBusyScreen(Painter& painter, int frame) {
  painter.Begin(Color::Hex(0x20264a));
  painter.Draw(PanelLook{.top = Color::Hex(0x3a4a9a), .bottom = Color::Hex(0xc8a0a8)}, {}, {720, 640});
  // Begins 20 above the lower edge of the sky, so no gap shows between them.
  painter.Draw(PanelLook{.top = Color::Hex(0x6a9a50), .bottom = Color::Hex(0x3a6a40)}, Matrix::Move({0, 620}),
               {720, 230});
  // From -40 to 646 with a width of 124, so the first and the last tree are cut by the edges of
  // the screen.
  for (int i = 0; i < 8; ++i) {
    painter.Draw(i % 2 ? "🌳" : "🌲", Matrix::Move({static_cast<float>(i) * 98 - 40, 505}), {124, 124});
  }
  // Runs from 0 to 59 and starts over; the flash of the monster below thus stays under a half.
  const float swing = static_cast<float>(frame % 60);
  for (int i = 0; i < 12; ++i) {  // the layers of a hero
    painter.Draw("🗡️", Matrix::Move({200, 650}) * Matrix::Turn(swing + static_cast<float>(i) * 5), {90, 90});
  }
  painter.Draw("👹", Matrix::Move({420, 590}), {200, 200}, {.flash = swing / 120});
  for (int i = 0; i < 12; ++i) {
    // Frame 1 gives "37만91" and then "4604만91", frame 2 "74만182": the texts differ from those of
    // the frame before, so their layout can't simply be kept.
    DrawText(painter, std::to_string(frame * 37 + i * 4567) + "만" + std::to_string(frame * 91 % 9999),
             {360 + static_cast<float>(i % 3) * 90, 350 + static_cast<float>(i) * 20}, 34, Color::Hex(0xffe060), 2.5f);
  }
  painter.Draw(PanelLook{.top = Color::Hex(0x2a3058), .bottom = Color::Hex(0x1a1e3c), .radius = 24},
               Matrix::Move({0, 838}), {720, 642});
  // The clip ends at 1390, while the sixth row reaches from 1360 to 1454: only its upper 30 show,
  // as in a list that is being scrolled.
  painter.PushClip({0, 850, 720, 540});
  for (int i = 0; i < 6; ++i) {
    const float y = 860 + static_cast<float>(i) * 100;
    painter.Draw(kCard, Matrix::Move({16, y}), {688, 94});
    painter.Draw(kCard, Matrix::Move({30, y + 10}), {74, 74});
    constexpr std::array kPictures{"💪", "❤️", "⚔️", "🎯", "🛡️", "🍀"};
    painter.Draw(kPictures[i], Matrix::Move({39, y + 19}), {56, 56});
    DrawText(painter, "검기 공격력", {124, y + 8}, 26, {});
    DrawText(painter, "Lv." + std::to_string(1245 + frame), {124, y + 40}, 18, Color::Hex(0xffe060));
    DrawText(painter, std::to_string(frame) + "만4500 → 12만4650", {124, y + 62}, 20, Color::Hex(0xb0b8e8), 0);
    painter.Draw(kGold, Matrix::Move({516, y + 15}), {172, 64});
    painter.Draw("🪙", Matrix::Move({528, y + 30}), {34, 34});
    DrawText(painter, "1만" + std::to_string(2340 + frame), {570, y + 32}, 24, Color::Hex(0x4a2a10), 0);
  }
  // The bar below starts at 1392, under the end of the clip, and would vanish if the clip were
  // still set.
  painter.PopClip();
  for (int i = 0; i < 5; ++i) {
    constexpr std::array kPictures{"🧝‍♂️", "🗡️", "🏰", "🛒", "📋"};
    painter.Draw(kPictures[i], Matrix::Move({static_cast<float>(i) * 142 + 48, 1392}), {52, 52});
    DrawText(painter, "콘텐츠", {static_cast<float>(i) * 142 + 48, 1444}, 19, {});
  }
  painter.End();
}

void BusyScreen(benchmark::State& state) {
  // The 0 keeps a driver that the environment already names.
  SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return state.SkipWithError(SDL_GetError());
  // As large as the coordinates of DrawBusyScreen assume: its lower panel ends at 838 + 642 =
  // 1480.
  SDL_Window* window = SDL_CreateWindow("", 0, 0, 720, 1480, SDL_WINDOW_OPENGL);
  {
    // The painter lives in a block of its own, so that it is gone before its window is destroyed.
    Painter painter(window);
    int frame = 0;
    for (auto _ : state) DrawBusyScreen(painter, ++frame);
    state.counters["draw calls"] = painter.DrawCalls();
  }
  SDL_DestroyWindow(window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}
// Wall time also counts the waiting that the processor's time would leave out. The warm-up keeps
// the first frames out of the result.
BENCHMARK(BusyScreen)->Unit(benchmark::kMillisecond)->UseRealTime()->MinWarmUpTime(0.2);

// A damage number: new each time.
void LayOutNumber(benchmark::State& state) {
  int number = 0;
  for (auto _ : state) {
    benchmark::DoNotOptimize(LayOutText("123만" + std::to_string(++number), {.size = 34, .outline_width = 2}));
  }
}
BENCHMARK(LayOutNumber);

}  // namespace
