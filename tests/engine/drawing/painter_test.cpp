#include <SDL_image.h>
#include <gtest/gtest.h>

#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/base/temporary_folder.h"
#include "engine/drawing/joints.h"
#include "engine/drawing/studio.h"
#include "engine/offscreen.h"

namespace {

using namespace engine;

// Draws one frame off screen and reads its pixels back.
class PainterTest : public testing::Test {
 protected:
  static constexpr int kSize = 100;

  static void SetUpTestSuite() { screen_ = std::make_unique<Offscreen>(kSize, kSize); }
  static void TearDownTestSuite() { screen_.reset(); }

  void Frame(const std::function<void(Painter&)>& draw, Color clear = Color::Hex(0)) {
    Painter& painter = *screen_->painter;
    painter.Begin(clear);
    draw(painter);
    painter.End();
    std::memcpy(pixels_.data(), painter.Read().pixels.data(), sizeof pixels_);
  }

  uint32_t At(int x, int y) const {
    const auto& pixel = pixels_[y][x];
    return pixel[0] << 16 | pixel[1] << 8 | pixel[2];
  }

  // The smallest rectangle around everything that isn't black.
  Rect Drawn() const {
    int left = kSize, top = kSize, right = 0, bottom = 0;
    for (int y = 0; y < kSize; ++y) {
      for (int x = 0; x < kSize; ++x) {
        if (At(x, y) == 0) continue;
        left = std::min(left, x);
        right = std::max(right, x + 1);
        top = std::min(top, y);
        bottom = std::max(bottom, y + 1);
      }
    }
    return {static_cast<float>(left), static_cast<float>(top), static_cast<float>(right - left),
            static_cast<float>(bottom - top)};
  }

  static inline std::unique_ptr<Offscreen> screen_;
  std::array<std::array<Bitmap::Pixel, kSize>, kSize> pixels_;
};

constexpr PanelLook kWhite{.top = {}, .bottom = {}};

TEST_F(PainterTest, AFrameIsSavedAsItWasDrawn) {
  Frame([](Painter& painter) { painter.Draw(kWhite, {}, {kSize, kSize}, Color::Hex(0xff8000)); });
  const TemporaryFolder folder;
  screen_->painter->SavePng(folder.path / "frame.png");
  const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> saved(IMG_Load((folder.path / "frame.png").c_str()),
                                                                       SDL_FreeSurface);
  ASSERT_TRUE(saved) << SDL_GetError();
  EXPECT_EQ(saved->w, kSize);
  uint8_t red = 0, green = 0, blue = 0;
  SDL_GetRGB(*static_cast<const uint32_t*>(saved->pixels), saved->format, &red, &green, &blue);
  EXPECT_EQ(red << 16 | green << 8 | blue, 0xff8000);
}

// What a large panel hides is left out, and the rest is cut into pieces.
TEST_F(PainterTest, WhatIsLeftOutBehindAPanelIsNotMissed) {
  const auto scene = [](Painter& painter) {
    painter.Draw(PanelLook{.top = Color::Hex(0xff2000), .bottom = Color::Hex(0x0020ff)}, {}, {kSize, kSize});
    painter.Draw("🌻", Matrix::Move({-30, -20}), {160, 160}, {.mirror = true});
  };
  Frame(scene);
  const auto alone = pixels_;
  const Rect clip{0, 0, 70, kSize};
  for (const float alpha : {1.f, 0.5f}) {
    Frame([&](Painter& painter) {
      scene(painter);
      painter.PushClip(clip);
      painter.Draw(kWhite, Matrix::Move({8, 8}), {84, 84}, {0, 0, 0, alpha});
      painter.PopClip();
    });
    for (int y = 0; y < kSize; ++y) {
      for (int x = 0; x < kSize; ++x) {
        const bool covered = clip.Intersect({8, 8, 84, 84}).Contains({static_cast<float>(x), static_cast<float>(y)});
        for (int c = 0; c < 3; ++c) {
          ASSERT_NEAR(pixels_[y][x][c], alone[y][x][c] * (covered ? 1 - alpha : 1), 3) << x << ", " << y;
        }
      }
    }
  }
}

TEST_F(PainterTest, ALargePictureLosesNothingWithItsEmptyParts) {
  constexpr int kLarge = 256, kLeft = 20, kTop = 120;
  const Picture moon("🌙");
  Frame([&](Painter& painter) { painter.Draw(moon, Matrix::Move({-kLeft, -kTop}), {kLarge, kLarge}); });
  const Bitmap whole = moon.Draw(kLarge);
  for (int y = 0; y < kSize; ++y) {
    for (int x = 0; x < kSize; ++x)
      ASSERT_NEAR(pixels_[y][x][0], whole.At(kLeft + x, kTop + y)[0], 3) << x << ", " << y;
  }
}

TEST_F(PainterTest, PanelsCoverTheirAreaWithinNestedClips) {
  Frame([](Painter& painter) {
    painter.PushClip({10, 10, 50, 50});
    painter.PushClip({30, 0, 100, 40});
    painter.Draw(kWhite, {}, {100, 100}, Color::Hex(0xff0000));
    painter.PopClip();
    painter.Draw(kWhite, Matrix::Move({10, 50}), {5, 5}, Color::Hex(0x00ff00));
    painter.PopClip();
    painter.Draw(kWhite, Matrix::Move({90, 90}), {5, 5}, Color::Hex(0x0000ff));
  });
  EXPECT_EQ(At(30, 10), 0xff0000);
  EXPECT_EQ(At(59, 39), 0xff0000);
  EXPECT_EQ(At(29, 20), 0);
  EXPECT_EQ(At(60, 20), 0);
  EXPECT_EQ(At(40, 40), 0);
  EXPECT_EQ(At(12, 52), 0x00ff00);
  EXPECT_EQ(At(92, 92), 0x0000ff);
}

TEST_F(PainterTest, PanelsHaveRoundCornersBorderAndGradient) {
  Frame([](Painter& painter) {
    painter.Draw({.top = Color::Hex(0x202020),
                  .bottom = Color::Hex(0xe0e0e0),
                  .border = Color::Hex(0xff0000),
                  .border_width = 4,
                  .radius = 20},
                 Matrix::Move({10, 10}), {80, 80});
  });
  EXPECT_EQ(At(12, 12), 0);
  EXPECT_EQ(At(11, 50), 0xff0000);
  EXPECT_EQ(At(50, 88), 0xff0000);
  EXPECT_NEAR(pixels_[50][50][0], 0x80, 3);
  EXPECT_LT(pixels_[20][50][0], pixels_[80][50][0]);
}

TEST_F(PainterTest, ARoundPanelKeepsItsRimAtAnyScale) {
  constexpr float kRadius = 330, kRim = 10;
  const PanelLook wheel{{}, {}, Color::Hex(0xff0000), kRim, kRadius};
  for (const float scale : {1.f, 1.13f, 7.f}) {  // at the last its corner is larger than a texture
    SCOPED_TRACE(scale);
    // Its rim runs through the middle of the window, down and to the right of its own.
    const float shift = kSize / 2 - (kRadius + (kRadius - kRim / 2) / std::sqrt(2.f)) * scale;
    Frame([&](Painter& painter) {
      painter.Draw(wheel, Matrix::Move({shift, shift}) * Matrix::Scale({scale, scale}), {2 * kRadius, 2 * kRadius});
    });
    const int half = static_cast<int>(kRim / 2 * scale / std::sqrt(2.f));
    for (const auto& [out, color] :
         {std::pair{-half - 4, 0xffffff}, {3 - half, 0xff0000}, {half - 3, 0xff0000}, {half + 3, 0}}) {
      EXPECT_EQ(At(kSize / 2 + out, kSize / 2 + out), color) << out;
    }
  }
}

TEST_F(PainterTest, PicturesAreTintedMirroredAndFlashed) {
  const Picture dagger("🗡️");
  Frame([&](Painter& painter) { painter.Draw(dagger, {}, {100, 100}); });
  const auto plain = pixels_;
  Frame([&](Painter& painter) { painter.Draw(dagger, {}, {100, 100}, {.mirror = true}); });
  double difference = 0, mirrored = 0;
  for (int y = 0; y < kSize; ++y) {
    for (int x = 0; x < kSize; ++x) {
      difference += std::abs(plain[y][x][0] - pixels_[y][x][0]);
      mirrored += std::abs(plain[y][x][0] - pixels_[y][kSize - 1 - x][0]);
    }
  }
  EXPECT_LT(mirrored * 20, difference);

  Frame([&](Painter& painter) { painter.Draw("🔴", {}, {100, 100}, {.tint = Color::Hex(0x00ff00)}); });
  EXPECT_EQ(pixels_[50][50][0], 0);
  Frame([&](Painter& painter) { painter.Draw("🔴", {}, {100, 100}, {.tint = Color::Hex(0x00ff00), .flash = 1}); });
  EXPECT_EQ(At(50, 50), 0x00ff00);
  Frame([&](Painter& painter) { painter.Draw("🔴", {}, {100, 100}, {.tint = {1, 1, 1, 0.5f}}); }, Color::Hex(0x0000ff));
  EXPECT_NEAR(pixels_[50][50][2], 128 + pixels_[50][50][1], 30);
}

TEST_F(PainterTest, PicturesRepeatAndScroll) {
  auto circles = [this](PictureLook look) {
    Frame([&](Painter& painter) { painter.Draw("🔴", {}, {100, 25}, look); });
    std::string row;  // where there is red at the middle of each eighth
    for (int i = 0; i < 16; ++i) row += pixels_[12][i * 100 / 16 + 3][0] > 100 ? '#' : '.';
    return row;
  };
  const std::string still = circles({.repeat = {2, 1}});
  EXPECT_EQ(still.substr(0, 8), still.substr(8));
  EXPECT_EQ(circles({.scroll = {3, 0}, .repeat = {2, 1}}), still);
  Frame([](Painter& painter) { painter.Draw("🔴", {}, {100, 100}, {.scroll = {0.5f, 0}}); });
  EXPECT_GT(pixels_[50][2][0], 100);  // cut in the middle, the halves at the outer ends
  EXPECT_GT(pixels_[50][97][0], 100);
  EXPECT_EQ(At(50, 50), 0);
}

TEST_F(PainterTest, LettersStandWhereTheLayoutSays) {
  const auto plain = LayOutText("검술 12", {.size = 30});
  Frame([&](Painter& painter) { painter.Draw(*plain, Matrix::Move({5, 30})); });
  const Rect drawn = Drawn();
  EXPECT_NEAR(drawn.x, 5, 3);
  EXPECT_NEAR(drawn.width, plain->size.x, 5);
  EXPECT_NEAR(drawn.Center().y, 30 + plain->size.y / 2, 2.5);

  Frame([&](Painter& painter) { painter.Draw(*plain, Matrix::Move({5, 30}), {}, 1); });
  EXPECT_LT(Drawn().width, 32);

  const auto outlined = LayOutText("검술 12", {.size = 30, .outline = Color::Hex(0xff0000), .outline_width = 3});
  Frame([&](Painter& painter) { painter.Draw(*outlined, Matrix::Move({5, 30})); });
  EXPECT_NEAR(Drawn().height, drawn.height + 6, 1);
  const auto tagged = LayOutText("<color=#0000FF>■</color>", {.size = 60});
  Frame([&](Painter& painter) { painter.Draw(*tagged, {}); });
  EXPECT_EQ(At(static_cast<int>(Drawn().Center().x), static_cast<int>(Drawn().Center().y)), 0x0000ff);
}

TEST(Fonts, WhatTheGamesLettersLackIsDrawnByAnotherFontOrIsABox) {
  const Fonts& fonts = Fonts::Get();
  const auto drawn = [&](char32_t letter, bool bold) { return fonts.DrawLetter(letter, bold, 30, 0).image.pixels; };
  constexpr char32_t kOfAnotherFont = U'ÿ', kOfNone = 0xfdd0;
  EXPECT_FALSE(fonts.HasLetter(kOfAnotherFont));
  for (const bool bold : {false, true}) {
    EXPECT_FALSE(drawn(kOfAnotherFont, bold).empty());
    EXPECT_NE(drawn(kOfAnotherFont, bold), drawn(U'□', bold));
    EXPECT_EQ(drawn(kOfNone, bold), drawn(U'□', bold));
    EXPECT_EQ(fonts.Advance(kOfNone, bold), fonts.Advance(U'□', bold));
  }
}

TEST_F(PainterTest, ALetterAndItsOutlineFadeAsOne) {
  const auto block = LayOutText("■", {.size = 60, .outline = Color::Hex(0xff0000), .outline_width = 4});
  Frame([&](Painter& painter) { painter.Draw(*block, Matrix::Move({20, 20}), {0, 1, 0, 0.5f}); });
  const Vec2 middle = Drawn().Center();
  EXPECT_NEAR(At(static_cast<int>(middle.x), static_cast<int>(middle.y)), 0x008000, 0x200);
}

// Tests and `look` mostly draw by the processor, players mostly by their chip.
TEST(Canvas, TheProcessorAndTheChipDrawTheSame) {
  constexpr int kWidth = 203, kHeight = 150;  // not a whole number of the pixels that are filled at once
  const auto drawn = [](bool by_chip) {
    if (by_chip) setenv("SDL_RENDER_DRIVER", "opengles2", 1);
    Offscreen screen(kWidth, kHeight);
    if (by_chip) EXPECT_TRUE(SDL_GetRenderer(screen.window));
    screen.painter.emplace(screen.window);  // as after the machine's sleep
    unsetenv("SDL_RENDER_DRIVER");
    Painter& painter = *screen.painter;
    const PanelLook panel{Color::Hex(0xff4000), {0, 0.3f, 1, 0.6f}, Color::Hex(0xffffff), 3, 12};
    painter.Begin(Color::Hex(0x204060));
    painter.Draw("🌲", Matrix::Move({-7.3f, 4}), {230, 60}, {.scroll = {0.3f, 0}, .repeat = {3, 1}});
    painter.Draw(panel, Matrix::Move({90, 50}), {130, 90});
    painter.Draw("🌻", Matrix::Move({60, -20}) * Matrix::Turn(33), {140, 140}, {.tint = {1, 0.8f, 0.5f, 0.7f}});
    painter.Draw("🔥", Matrix::Move({120, 20}), {70, 110}, {.mirror = true, .glow = 1});
    painter.PushClip({10, 80, 90, 50});
    painter.Draw(panel, Matrix::Move({-10, 100}) * Matrix::Turn(-20), {140, 60});
    painter.PopClip();
    painter.Draw(*LayOutText("검술 12", {.size = 30, .outline_width = 2}), Matrix::Move({100, 115}));
    painter.End();
    return painter.Read();
  };
  const Bitmap chip = drawn(true), processor = drawn(false);
  int different = 0;
  for (size_t i = 0; i < chip.pixels.size(); ++i) {
    different +=
        !std::ranges::equal(chip.pixels[i], processor.pixels[i], [](int a, int b) { return std::abs(a - b) <= 4; });
  }
  EXPECT_LE(different, 5);  // where a turned edge runs through a pixel's very middle
}

TEST(Canvas, TheProcessorFillsOnlyWhatHasChanged) {
  constexpr int kWidth = 203, kHeight = 150;
  struct Look {
    float picture, panel;
    const char* text;
  };
  const auto draw = [](auto&& screen, const Look& look) {
    Painter& painter = *screen.painter;
    painter.Begin(Color::Hex(0x204060));
    painter.Draw("🌻", Matrix::Move({look.picture, 30}) * Matrix::Turn(33), {50, 50});
    painter.Draw(PanelLook{Color::Hex(0xff4000), Color::Hex(0x0040ff)}, Matrix::Move({look.panel, 90}), {130, 50});
    painter.Draw(*LayOutText(look.text, {.size = 20}), Matrix::Move({10, 125}));
    painter.End();
    return painter.Read();
  };
  Offscreen screen(kWidth, kHeight);
  ASSERT_FALSE(SDL_GetRenderer(screen.window));
  // The panel comes, the picture's foot moves behind it, and it goes; a letter changes in its place.
  for (const Look& look : {Look{60, 300, "12"}, {60, 110, "12"}, {63, 70, "13"}, {120, 70, "13"}, {120, 300, "13"}}) {
    const Bitmap now = draw(screen, look), whole = draw(Offscreen(kWidth, kHeight), look);
    int different = 0;
    for (size_t i = 0; i < now.pixels.size(); ++i) {
      different +=
          !std::ranges::equal(now.pixels[i], whole.pixels[i], [](int a, int b) { return std::abs(a - b) <= 2; });
    }
    EXPECT_EQ(different, 0) << look.picture << " " << look.panel << " " << look.text;
  }

  const SDL_Surface& window = *SDL_GetWindowSurface(screen.window);
  uint32_t& pixel = *static_cast<uint32_t*>(window.pixels);
  pixel = 0x123456;
  draw(screen, {70, 300, "13"});
  EXPECT_EQ(pixel, 0x123456u);
  SDL_SetWindowSize(screen.window, kWidth + 40, kHeight);  // which brings other pixels
  EXPECT_EQ(draw(screen, {70, 300, "13"}).At(0, 0), (Bitmap::Pixel{0x20, 0x40, 0x60, 255}));
}

TEST_F(PainterTest, InAHurryALargePictureComesLaterAndAnotherSizeStandsIn) {
  const auto hurried = [this](float size) {
    Hurry hurry;
    Frame([&](Painter& painter) {
      painter.Draw("🟢", Matrix::Move(Vec2{kSize - size, kSize - size} * 0.5f), {size, size});
    });
    return !hurry.left_out;
  };
  EXPECT_FALSE(hurried(400));
  EXPECT_GT(pixels_[50][50][1], 100);  // a small sketch of it
  for (int waited = 0; !hurried(400); ++waited) {
    ASSERT_LT(waited, 3000);
    SDL_Delay(10);
  }
  const int green = pixels_[50][50][1];
  EXPECT_GT(green, 100);

  EXPECT_FALSE(hurried(800));
  EXPECT_NEAR(pixels_[50][50][1], green, 3);
  Frame([](Painter&) {});  // without a hurry, what was ordered is waited for
  EXPECT_TRUE(hurried(800));
}

TEST_F(PainterTest, InAHurryNothingFlickersWhenTheTexturesAreTooSmall) {
  const auto canvas = MakeProcessorCanvas(screen_->window);
  Atlas atlas(*canvas, 1, [] {});
  Studio studio(atlas);
  Atlas::Key letter = 0;
  const auto frame = [&] {
    Hurry hurry(Hurry::Steady::now() - std::chrono::seconds(1));
    atlas.NextFrame();
    studio.NextFrame();
    for (const Atlas::Key subject : {1, 2}) {  // only one of them fits
      studio.Get({.subject = subject << Studio::kSizeBits, .any_thread = true, .slow = true},
                 [] { return Stamp{Bitmap(1030, 1030)}; });
    }
    if (letter > 0) studio.Get({.subject = letter << Studio::kSizeBits}, [] { return Stamp{Bitmap(9, 9)}; });
    return !hurry.left_out;
  };
  for (int waited = 0; !frame(); ++waited) {
    ASSERT_LT(waited, 3000);
    SDL_Delay(10);
  }
  for (letter = 3; letter < 6; ++letter) EXPECT_TRUE(frame()) << "what is new gets its turn, too";
}

TEST_F(PainterTest, InAHurryManyLettersAreSpreadOverFrames) {
  std::string syllables;
  for (int i = 0; i < 64 * 12; ++i)
    syllables += {'\xeb', static_cast<char>(0x80 + i / 64), static_cast<char>(0x80 + i % 64)};
  const auto text = LayOutText(syllables, {.size = 9, .outline_width = 1}, kSize);
  const auto draw = [&](Painter& painter) { painter.Draw(*text, {}); };
  int frames = 0;
  for (bool whole = false; !whole; ++frames) {
    ASSERT_LT(frames, 2000);
    Hurry hurry(Hurry::Steady::now() - std::chrono::seconds(1));  // even a late frame makes some
    Frame(draw);
    whole = !hurry.left_out;
  }
  EXPECT_GT(frames, 1);
  const auto spread = pixels_;
  Frame(draw);
  EXPECT_TRUE(spread == pixels_);
}

TEST(Picture, EveryDrawingCanBeDrawn) {
  const auto folder = device::Assets() / "art";
  for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
    if (file.path().extension() != ".svg") continue;
    const std::string name = file.path().lexically_relative(folder).replace_extension().string();
    const Bitmap image = Picture(name).Draw(400);
    EXPECT_GE(std::ranges::count_if(image.pixels, [](const Bitmap::Pixel& pixel) { return pixel[3] > 60; }), 20)
        << name;
  }
  for (const auto& [emoji, drawing] : Json::parse(std::ifstream(folder / "emoji.json")).items()) {
    EXPECT_TRUE(Picture(drawing.get<std::string>()).Exists()) << emoji;
  }
  ExpectErrors expected;
  EXPECT_FALSE(Picture("nowhere/nothing").Exists());
  Picture("nowhere/nothing").Draw(60);
  EXPECT_EQ(expected.errors.size(), 1);
}

TEST(Picture, FillsTheWidthThatIsAskedFor) {
  const Bitmap image = Picture("scenery/ground").Draw(723);
  EXPECT_EQ(image.width, 723) << "an empty column shows as a line where the ground goes on";
}

TEST(Picture, TakesOtherColors) {
  const Bitmap image = Picture("scenery/ground?102030").Draw(72);
  EXPECT_EQ(image.At(36, 4), (Bitmap::Pixel{0x10, 0x20, 0x30, 255}));
}

TEST(Picture, IsPutTogetherFromSeveralDrawings) {
  ASSERT_EQ(Picture("battle/shadow").Box().Size(), (Vec2{160, 32}));  // from its upper left corner
  const Joint upside_down{.place = {300, 100}, .turn = 180, .scale = 2};
  const std::string name = LayerName("battle/shadow", {}) + "+" + LayerName("battle/shadow", upside_down);
  const Rect both = Picture(name).Box();
  EXPECT_NEAR(both.x, -20, 0.1f);
  EXPECT_NEAR(both.width, 320, 0.1f);
  EXPECT_NEAR(both.height, 100, 0.1f);
  const Bitmap drawn = Picture(name).Draw(320);
  EXPECT_GT(drawn.At(100, 16)[3], 0) << "the one behind";
  EXPECT_EQ(drawn.At(240, 16)[3], 0);
  EXPECT_GT(drawn.At(240, 68)[3], 0) << "the turned one";
  EXPECT_FALSE(Picture(name + "+battle/nothing@0,0").Exists());
}

TEST_F(PainterTest, GoesOnWhenTheTexturesAreFull) {
  int dropped = 0;
  const auto canvas = MakeProcessorCanvas(screen_->window);
  Atlas atlas(*canvas, 1, [&] { ++dropped; });
  const Stamp big{Bitmap(1000, 500)};
  for (Atlas::Key key = 1; key <= 6; ++key) atlas.Add(key, big);
  atlas.NextFrame();
  for (const Atlas::Key key : {3, 4, 5, 6}) EXPECT_TRUE(atlas.Find(key));
  atlas.Add(7, big);  // the fourth shelf
  atlas.Add(8, big);
  atlas.Add(9, big);  // takes the place of what is in use for the longest time
  EXPECT_EQ(dropped, 0);
  EXPECT_FALSE(atlas.Find(1));
  EXPECT_TRUE(atlas.Find(3));
  EXPECT_TRUE(atlas.Find(9));
  atlas.Add(10, big);
  atlas.Add(11, big);  // all shelves are in use now
  EXPECT_EQ(dropped, 1);
  EXPECT_TRUE(atlas.Find(11));
}

TEST_F(PainterTest, FullTexturesKeepWhatIsOnShowAndDropWhatLiesBesideIt) {
  const auto canvas = MakeProcessorCanvas(screen_->window);
  Atlas atlas(*canvas, 1, [] {});
  for (Atlas::Key key = 1; key <= 8; ++key) atlas.Add(key, Stamp{Bitmap(1000, 500)});  // on four shelves
  atlas.NextFrame();
  atlas.NextFrame();
  const auto keeps = [&](std::initializer_list<Atlas::Key> shown) {
    return std::ranges::all_of(shown, [&](Atlas::Key key) { return atlas.Find(key) != nullptr; });
  };
  EXPECT_TRUE(keeps({1, 3, 5, 7}));
  atlas.Add(9, Stamp{Bitmap(1000, 500)});
  EXPECT_TRUE(keeps({1, 3, 5, 7}));

  atlas.NextFrame();
  atlas.NextFrame();
  EXPECT_TRUE(keeps({1, 3, 5}));
  atlas.Add(10, Stamp{Bitmap(1000, 1000)});  // takes the two shelves on which the least is on show
  EXPECT_TRUE(keeps({1, 3, 10}));
  EXPECT_TRUE(atlas.Misses(5));
}

TEST(TextLayout, BreaksAtSpacesAndInsideLongWords) {
  const auto lines = [](std::string_view text, float width) {
    const auto layout = LayOutText(text, {.size = 20}, width);
    std::string result;
    float base = 0;
    for (const auto& glyph : layout->glyphs) {
      if (!result.empty() && glyph.place.y != base) result += '/';
      base = glyph.place.y;
      result += glyph.character < 0 ? '@' : glyph.character == U'→' ? '^' : static_cast<char>(glyph.character);
    }
    EXPECT_TRUE(width == 0 || layout->size.x <= width) << text;
    return result;
  };
  EXPECT_EQ(lines("aa bb cc", 0), "aa bb cc");
  EXPECT_EQ(lines("aaaa bbbb cccc", 60), "aaaa /bbbb /cccc");
  EXPECT_EQ(lines("a\nb", 0), "a/b");
  EXPECT_EQ(lines("aa 12 bb 34", 90), "aa 12 /bb 34") << "a number stays with its word";
  EXPECT_EQ(lines("bbbbb <color=red>12</color>", 76), "bbbbb /12") << "where both fit";
  const std::string broken = lines("x aaaaaaaaaaaaa", 60);
  EXPECT_TRUE(broken.starts_with("x /aaaa")) << broken;
  EXPECT_EQ(std::ranges::count(broken, '/'), 3) << broken;
  EXPECT_EQ(lines("1⚔️🧝‍♂️2 <b", 0), "1@@2 <b");
  EXPECT_EQ(lines("\xff\xe3", 0), "??");
  EXPECT_EQ(lines("1 -> 2 => 3 a-> b ->c", 0), "1 ^ 2 ^ 3 a-> b ->c");
}

TEST(TextLayout, StaysAsItIsInTheWidthThatItTook) {
  for (const std::string_view text : {"Debris Exchange", "Coverstone Exchange", "Mysterious Egg"}) {
    for (float size = 12; size < 40; ++size) {
      const auto layout = LayOutText(text, {.size = size}, 6 * size);
      EXPECT_EQ(LayOutText(text, {.size = size}, layout->size.x)->size.y, layout->size.y) << text << " " << size;
    }
  }
}

TEST(TextLayout, InvisibleCharactersTakeNoRoom) {
  for (const char* pasted : {"\u200b", "\u200d", "\u2060", "\ufeff", "\u3164", "\U000e0041"}) {
    EXPECT_TRUE(LayOutText(pasted, {})->glyphs.empty()) << pasted;
    EXPECT_EQ(LayOutText("a" + std::string(pasted) + "b", {})->size.x, LayOutText("ab", {})->size.x) << pasted;
  }
  EXPECT_EQ(LayOutText("👨‍👩‍👧", {})->glyphs.size(), 1) << "joined to one picture";
}

TEST(TextLayout, AlignsItsLines) {
  const auto layout = LayOutText("aaaa\na", {.size = 20, .align = Align::End});
  const float letter = layout->size.x / 4;
  EXPECT_NEAR(layout->glyphs.back().place.x, layout->size.x - letter, 0.01);
}

}  // namespace
