#include "engine/drawing/painter.h"

#include "engine/drawing/quads.h"
#include "engine/drawing/studio.h"

namespace engine {
namespace {

// A page of the atlas takes 16 MB. A larger window has larger pictures, and so gets more of them.
constexpr int kLeastPages = 3, kMostPages = 6;
constexpr float kTargetPixelsAPage = 350'000;
constexpr float kWorthACall = 6000;        // pixels, from which on a panel is filled without the texture
constexpr float kSlowPicture = 200 * 200;  // pixels, from which on making it takes milliseconds
constexpr float kSketch = 100 * 100;       // pixels of what stands in for such a one until it is made

enum class Kind : uint64_t { Picture, Letter, Panel };
enum class Shade : uint64_t { Own, Silhouette, Grey };

// The textures hold colours multiplied by alpha, so the tint is multiplied too; without alpha it only adds light.
SDL_Color ToVertexColor(const Color& color, float glow = 0) {
  auto byte = [](float part) { return static_cast<uint8_t>(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); };
  return {byte(color.r * color.a), byte(color.g * color.a), byte(color.b * color.a), byte(color.a * (1 - glow))};
}

// Sizes at which pictures are kept: four to each doubling, so that a growing picture isn't drawn anew in each frame.
int SizeStep(float size) {
  const float step = std::exp2(std::ceil(std::log2(std::max(size, 8.f)) * 4 - 0.05f) / 4);
  return std::min(static_cast<int>(std::lround(step)), Atlas::kMaxPicture);
}

int LetterStep(float size) {
  const int step = size < 40 ? 1 : size < 80 ? 2 : 4;
  return std::clamp(static_cast<int>(std::lround(size / static_cast<float>(step))) * step, 4, 256);
}

// The scale for a panel's mask. A large corner is kept in a picture's sizes, and so it fits into the atlas too.
float MaskScale(float corner, float scale) {
  constexpr float kMostExact = 64;  // pixels
  return corner * scale <= kMostExact ? scale : static_cast<float>(SizeStep(corner * scale)) / corner;
}

bool IsUpright(const Matrix& matrix) { return IsStraight(matrix) && matrix.a > 0 && matrix.d > 0; }

Bitmap Greyed(Bitmap image) {
  for (Bitmap::Pixel& pixel : image.pixels) {
    pixel[0] = pixel[1] = pixel[2] = static_cast<uint8_t>((pixel[0] * 30 + pixel[1] * 59 + pixel[2] * 11) / 100);
  }
  return image;
}

// Of a border's side only the outer `pixels` show anything. Narrows it to these, in the mask and where it goes.
void KeepOuter(float pixels, bool at_start, float& from, float& from_size, float& to, float& to_size) {
  const float empty = std::max(0.f, 1 - pixels / std::abs(from_size));
  if (!at_start) from += empty * from_size, to += empty * to_size;
  from_size *= 1 - empty;
  to_size *= 1 - empty;
}

// A panel's top left corner, whole or only its border, in white. It is mirrored for the other corners, and the place
// between its last two pixels is stretched over the panel.
Bitmap DrawPanelMask(float radius, float border) {
  const int size = static_cast<int>(std::ceil(std::max(radius, border))) + 2;
  Bitmap mask(size, size);
  auto cover = [](float distance) { return std::clamp(0.5f - distance, 0.f, 1.f); };
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) {
      const float across = radius - (static_cast<float>(x) + 0.5f), along = radius - (static_cast<float>(y) + 0.5f);
      const float distance =
          std::hypot(std::max(across, 0.f), std::max(along, 0.f)) + std::min(std::max(across, along), 0.f) - radius;
      const float part = cover(distance) - (border > 0 ? cover(distance + border) : 0);
      mask.At(x, y).fill(static_cast<uint8_t>(part * 255 + 0.5f));
    }
  }
  return mask;
}

}  // namespace

struct Painter::Impl {
  explicit Impl(SDL_Window* window) : canvas(Canvas::Of(window)) {}

  std::unique_ptr<Canvas> canvas;
  Quads quads{*canvas};
  Atlas atlas{*canvas, kLeastPages, [this] { quads.Draw(); }};
  Studio studio{atlas};
  std::vector<Rect> clips;  // the last one holds
  int last_calls = 0;

  // `from` is the part of the spot in its pixels, `to` where it goes before the matrix.
  void Quad(const Atlas::Spot& spot, const Rect& from, const Matrix& matrix, const Rect& to, SDL_Color top,
            SDL_Color bottom) {
    const Rect part{static_cast<float>(spot.x) + from.x, static_cast<float>(spot.y) + from.y, from.width, from.height};
    quads.Add({matrix, to, top, bottom, spot.page, part}, clips.back());
  }

  // The same without the picture's empty parts; its solid one hides what lies behind them.
  void PictureQuad(const Atlas::Spot& spot, const Rect& from, const Matrix& matrix, const Rect& to, SDL_Color color) {
    const auto placed = [&](const Rect& part) {
      const Vec2 pixel{to.width / from.width, to.height / from.height};
      return Rect{to.x + (part.x - from.x) * pixel.x, to.y + (part.y - from.y) * pixel.y, part.width * pixel.x,
                  part.height * pixel.y};
    };
    if (const Rect solid = from.Intersect(spot.solid); color.a == 255 && !solid.IsEmpty()) {
      quads.Cover(matrix, placed(solid), clips.back());
    }
    for (const Rect& ink : spot.ink) {
      const Rect part = from.Intersect(ink);
      if (!part.IsEmpty()) Quad(spot, part, matrix, placed(part), color, color);
    }
  }

  const Atlas::Spot* FindPicture(const Picture& picture, int width, Shade shade, Atlas::Wrap wrap) {
    using Key = Atlas::Key;
    const Key subject = static_cast<Key>(Kind::Picture) << 60 | static_cast<Key>(wrap.x) << 59 |
                        static_cast<Key>(wrap.y) << 58 | static_cast<Key>(shade) << 56 |
                        static_cast<Key>(picture.Id()) << Studio::kSizeBits;
    const bool slow = static_cast<float>(width * width) / picture.Aspect() > kSlowPicture;
    return studio.Get({subject, static_cast<Key>(width), wrap, true, slow}, [picture, width, shade] {
      Bitmap image = picture.Draw(width);
      if (shade == Shade::Silhouette) image = image.Silhouette();
      if (shade == Shade::Grey) image = Greyed(std::move(image));
      return Stamp{std::move(image)};
    });
  }

  const Atlas::Spot* FindLetter(char32_t letter, bool bold, int size, float outline) {
    using Key = Atlas::Key;
    const int quarters = static_cast<int>(std::lround(outline * 4));
    const Key subject = static_cast<Key>(Kind::Letter) << 60 | static_cast<Key>(bold) << 59 |
                        static_cast<Key>(quarters > 0) << 58 | static_cast<Key>(letter) << Studio::kSizeBits;
    return studio.Get({subject, static_cast<Key>(std::min(quarters, 255) << 12 | size)},
                      [=] { return Fonts::Get().DrawLetter(letter, bold, size, static_cast<float>(quarters) / 4); });
  }

  void DrawMask(float radius, float border, const Matrix& matrix, const Rect& to, float scale, const Color& top,
                const Color& bottom) {
    const int radius_halves = static_cast<int>(std::lround(radius * 2));
    const int border_halves = static_cast<int>(std::lround(border * 2));
    const Atlas::Key key = static_cast<Atlas::Key>(Kind::Panel) << 60 | static_cast<Atlas::Key>(radius_halves) << 20 |
                           static_cast<Atlas::Key>(border_halves);
    const Atlas::Spot* spot = atlas.Find(key);
    if (!spot) {
      spot = &atlas.Add(
          key, Stamp{DrawPanelMask(static_cast<float>(radius_halves) / 2, static_cast<float>(border_halves) / 2)});
    }
    // Corners keep their size, the middle is stretched between them. The pixel around smooths a turned panel's edge.
    const float mask = static_cast<float>(spot->width - 1), corner = std::min(mask / scale, to.width / 2),
                corner_y = std::min(mask / scale, to.height / 2);
    const float edge = IsUpright(matrix) ? 0 : 0.5f, out = edge / scale;
    const std::array<float, 4> xs{to.x - out, to.x + corner, to.x + to.width - corner, to.x + to.width + out};
    const std::array<float, 4> ys{to.y - out, to.y + corner_y, to.y + to.height - corner_y, to.y + to.height + out};
    const std::array<float, 4> us{-edge, corner * scale, corner * scale, -edge};
    const std::array<float, 4> vs{-edge, corner_y * scale, corner_y * scale, -edge};
    std::array<SDL_Color, 4> colors;
    for (size_t i = 0; i < 4; ++i) {
      colors[i] = ToVertexColor(Lerp(top, bottom, std::clamp((ys[i] - to.y) / to.height, 0.f, 1.f)));
    }
    const bool straight = IsStraight(matrix);
    const bool plain = border == 0 && straight && to.width * to.height * scale * scale >= kWorthACall;
    for (size_t y = 0; y < 3; ++y) {
      for (size_t x = 0; x < 3; ++x) {
        if (plain ? x == 1 || y == 1 : border > 0 && x == 1 && y == 1) continue;
        Rect part{xs[x], ys[y], xs[x + 1] - xs[x], ys[y + 1] - ys[y]};
        if (part.IsEmpty()) continue;
        Rect from{us[x], vs[y], us[x + 1] - us[x], vs[y + 1] - vs[y]};
        if (border > 0 && y == 1) KeepOuter(border + 2, x == 0, from.x, from.width, part.x, part.width);
        if (border > 0 && x == 1) KeepOuter(border + 2, y == 0, from.y, from.height, part.y, part.height);
        Quad(*spot, from, matrix, part, colors[y], colors[y + 1]);
      }
    }
    if (!plain) return;
    for (size_t y = 0; y < 3; ++y) {  // all but the corners
      const float left = xs[y == 1 ? 0 : 1], right = xs[y == 1 ? 3 : 2];
      const Rect part{left, ys[y], right - left, ys[y + 1] - ys[y]};
      if (part.IsEmpty()) continue;
      if (colors[y].a == 255 && colors[y + 1].a == 255) quads.Cover(matrix, part, clips.back());
      quads.Add({matrix, part, colors[y], colors[y + 1]}, clips.back());
    }
  }

  void DrawLetters(const TextLayout& text, const Matrix& matrix, const Color& tint, int count, float outline) {
    const float scale = matrix.MeanScale(), size = text.look.size * scale;
    const int step = LetterStep(size);
    // Letters that stand upright go onto whole pixels, which keeps them sharp.
    const bool upright = IsUpright(matrix) && std::abs(size / static_cast<float>(step) - 1) < 0.04f;
    const SDL_Color plain = ToVertexColor((outline > 0 ? text.look.outline : text.look.color) * tint);
    for (const TextLayout::Glyph& glyph : std::span(text.glyphs).first(count)) {
      if (glyph.character <= ' ') continue;
      const Atlas::Spot* found = FindLetter(glyph.character, text.look.bold, step, outline * scale);
      if (!found || found->width == 0) continue;
      const Atlas::Spot& spot = *found;
      const float unit = text.look.size / static_cast<float>(spot.size);
      const SDL_Color color =
          outline > 0 || glyph.color.a < 0 ? plain : ToVertexColor(glyph.color.WithAlpha(text.look.color.a) * tint);
      const Rect all{0, 0, static_cast<float>(spot.width), static_cast<float>(spot.height)};
      const float left = static_cast<float>(spot.left), top = static_cast<float>(spot.top);
      if (upright && spot.size == step) {
        const Vec2 place = matrix * glyph.place;
        Quad(spot, all, {}, {std::round(place.x) + left, std::round(place.y) + top, all.width, all.height}, color,
             color);
      } else {
        Quad(spot, all, matrix,
             {glyph.place.x + left * unit, glyph.place.y + top * unit, all.width * unit, all.height * unit}, color,
             color);
      }
    }
  }
};

Painter::Painter(SDL_Window* window) : impl_(std::make_unique<Impl>(window)) {}
Painter::~Painter() = default;

Vec2 Painter::TargetSize() const { return impl_->canvas->Size(); }

void Painter::Begin(Color clear) {
  const Vec2 size = TargetSize();
  const Rect all{0, 0, size.x, size.y};
  impl_->clips.assign(1, all);
  impl_->canvas->calls = 0;
  impl_->atlas.AllowPages(std::min(static_cast<int>(size.x * size.y / kTargetPixelsAPage), kMostPages));
  impl_->atlas.NextFrame();
  impl_->studio.NextFrame();
  SDL_Color color = ToVertexColor(clear);
  color.a = 255;
  impl_->quads.Add({{}, all, color, color}, all);
}

void Painter::End() {
  impl_->quads.Draw();
  impl_->last_calls = impl_->canvas->calls;
  impl_->canvas->Show();
}

Bitmap Painter::Read() const {
  const Vec2 size = TargetSize();
  Bitmap bitmap(static_cast<int>(size.x), static_cast<int>(size.y));
  if (!impl_->canvas->Read(bitmap))
    throw std::runtime_error(std::string("the picture can't be read: ") + SDL_GetError());
  for (Bitmap::Pixel& pixel : bitmap.pixels) pixel[3] = 255;  // a window has nothing behind it
  return bitmap;
}

void Painter::SavePng(const std::filesystem::path& file) const { Read().SavePng(file); }

void Painter::Draw(const Picture& picture, const Matrix& matrix, Vec2 size, const PictureLook& look) {
  if (!picture || look.tint.a <= 0 || size.x == 0 || size.y == 0 || look.repeat.x <= 0 || look.repeat.y <= 0) return;
  const float aspect = picture.Aspect();
  const float across = std::hypot(matrix.a, matrix.b) * std::abs(size.x) / look.repeat.x;
  const float along = std::hypot(matrix.c, matrix.d) * std::abs(size.y) / look.repeat.y;
  const int longer = SizeStep(std::max(std::max(across, along * aspect), std::max(along, across / aspect)));
  const int step = std::max(1, static_cast<int>(std::lround(aspect >= 1 ? longer : longer * aspect)));
  const Atlas::Wrap wrap{look.repeat.x != 1 || look.scroll.x != 0, look.repeat.y != 1 || look.scroll.y != 0};

  const Matrix placed = look.mirror ? matrix * Matrix{-1, 0, 0, 1, size.x, 0} : matrix;
  auto draw = [&](Shade shade, SDL_Color color) {
    const Atlas::Spot* found = impl_->FindPicture(picture, step, shade, wrap);
    if (!found)
      found =
          impl_->FindPicture(picture, std::clamp(static_cast<int>(std::sqrt(kSketch * aspect)), 1, step), shade, wrap);
    if (!found && shade == Shade::Silhouette) found = impl_->FindPicture(picture, step, Shade::Own, wrap);
    if (!found) return;
    const Atlas::Spot& spot = *found;
    const float width = static_cast<float>(spot.width), height = static_cast<float>(spot.height);
    // A picture ends half a pixel outside, where its edge has faded to nothing, so that a turned one has smooth edges.
    const Vec2 pixel{size.x / look.repeat.x / width, size.y / look.repeat.y / height};
    const Vec2 edge{wrap.x ? 0 : 0.5f, wrap.y ? 0 : 0.5f};
    const Vec2 start{look.scroll.x - std::floor(look.scroll.x), look.scroll.y - std::floor(look.scroll.y)};
    const Vec2 end = start + look.repeat;
    for (float y = 0; y < end.y; ++y) {
      const float top = std::max(y, start.y), bottom = std::min(y + 1, end.y);
      for (float x = 0; x < end.x; ++x) {
        const float left = std::max(x, start.x), right = std::min(x + 1, end.x);
        const Vec2 cell{(right - left) * width, (bottom - top) * height};
        const Rect from{(left - x) * width - edge.x, (top - y) * height - edge.y, cell.x + 2 * edge.x,
                        cell.y + 2 * edge.y};
        const Rect to{(left - start.x) * size.x / look.repeat.x - edge.x * pixel.x,
                      (top - start.y) * size.y / look.repeat.y - edge.y * pixel.y, from.width * pixel.x,
                      from.height * pixel.y};
        impl_->PictureQuad(spot, from, placed, to, color);
      }
    }
  };
  if (look.flash < 1) draw(look.grey ? Shade::Grey : Shade::Own, ToVertexColor(look.tint, look.glow));
  if (look.flash > 0) draw(Shade::Silhouette, ToVertexColor(look.tint.WithAlpha(std::min(look.flash, 1.f)), look.glow));
}

void Painter::Draw(const PanelLook& panel, const Matrix& matrix, Vec2 size, Color tint) {
  if (size.x <= 0 || size.y <= 0 || tint.a <= 0) return;
  Rect area{0, 0, size.x, size.y};
  if (IsUpright(matrix)) {  // edges on whole pixels
    const Vec2 start = matrix * Vec2{}, end = matrix * size;
    const Vec2 from = matrix.Back({std::round(start.x), std::round(start.y)});
    const Vec2 to = matrix.Back({std::round(end.x), std::round(end.y)});
    area = {from.x, from.y, to.x - from.x, to.y - from.y};
    if (area.IsEmpty()) return;
  }
  const float own_radius = std::min({panel.radius, area.width / 2, area.height / 2});
  const float scale = MaskScale(std::max(own_radius, panel.border_width), matrix.MeanScale());
  const float radius = own_radius * scale;
  if (panel.shadow.a > 0) {
    const Color shadow = panel.shadow * tint;
    const Rect below{area.x, area.y + panel.shadow_offset, area.width, area.height};
    impl_->DrawMask(radius, 0, matrix, below, scale, shadow, shadow);
  }
  const float border = panel.border.a > 0 ? std::max(panel.border_width * scale, 0.f) : 0;
  if (panel.top.a > 0 || panel.bottom.a > 0) {
    // The filling ends below the middle of the border, so that it doesn't shine through at the edge.
    const float inset = std::min({border / 2 / scale, area.width / 2, area.height / 2});
    const Rect inside{area.x + inset, area.y + inset, area.width - 2 * inset, area.height - 2 * inset};
    if (!inside.IsEmpty()) {
      impl_->DrawMask(std::max(0.f, radius - border / 2), 0, matrix, inside, scale, panel.top * tint,
                      panel.bottom * tint);
    }
  }
  if (border > 0) {
    const Color color = panel.border * tint;
    impl_->DrawMask(radius, border, matrix, area, scale, color, color);
  }
}

void Painter::Draw(const TextLayout& text, const Matrix& matrix, Color tint, int characters) {
  const int all = static_cast<int>(text.glyphs.size()), count = characters < 0 ? all : std::min(characters, all);
  if (tint.a <= 0 || matrix.MeanScale() == 0) return;
  if (text.look.outline_width > 0 && text.look.outline.a > 0) {
    impl_->DrawLetters(text, matrix, tint, count, text.look.outline_width);
  }
  impl_->DrawLetters(text, matrix, tint, count, 0);
  const float size = text.look.size * Fonts::kEmojiSize;
  for (const TextLayout::Glyph& glyph : std::span(text.glyphs).first(count)) {
    if (glyph.character >= 0) continue;
    const Vec2 place{glyph.place.x, glyph.place.y - text.look.size * Fonts::kMiddle - size / 2};
    Draw(Picture::FromId(-glyph.character), matrix * Matrix::Move(place), {size, size},
         {.tint = Color{1, 1, 1, text.look.color.a} * tint});
  }
}

void Painter::PushClip(const Rect& area) { impl_->clips.push_back(impl_->clips.back().Intersect(area)); }
void Painter::PopClip() {
  if (impl_->clips.size() > 1) impl_->clips.pop_back();
}

int Painter::DrawCalls() const { return impl_->last_calls; }

}  // namespace engine
