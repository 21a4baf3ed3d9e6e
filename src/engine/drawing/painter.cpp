#include "engine/drawing/painter.h"

#include <SDL_image.h>

#include "engine/drawing/atlas.h"
#include "engine/drawing/fonts.h"

namespace engine {
namespace {

constexpr int kPages = 4;

enum class Kind : uint64_t { Picture, Letter, Panel };
enum class Shade : uint64_t { Own, Silhouette, Grey };

struct Vertex {
  SDL_FPoint place;
  SDL_Color color;
  SDL_FPoint texture;
};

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

bool IsUpright(const Matrix& matrix) { return matrix.b == 0 && matrix.c == 0 && matrix.a > 0 && matrix.d > 0; }

Bitmap Greyed(Bitmap image) {
  for (Bitmap::Pixel& pixel : image.pixels) {
    pixel[0] = pixel[1] = pixel[2] = static_cast<uint8_t>((pixel[0] * 30 + pixel[1] * 59 + pixel[2] * 11) / 100);
  }
  return image;
}

// A rounded square, whole or only its border, in white. Its middle is stretched over the panel.
Bitmap DrawPanelMask(float radius, float border) {
  const int corner = static_cast<int>(std::ceil(std::max(radius, border))) + 1, size = 2 * corner;
  Bitmap mask(size, size);
  const float half = static_cast<float>(size) / 2;
  auto cover = [](float distance) { return std::clamp(0.5f - distance, 0.f, 1.f); };
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) {
      const float across = std::abs(static_cast<float>(x) + 0.5f - half) - half + radius;
      const float along = std::abs(static_cast<float>(y) + 0.5f - half) - half + radius;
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
  SDL_Renderer* renderer;
  std::optional<Atlas> atlas;
  std::vector<Vertex> vertices;
  std::vector<int> indices;
  SDL_Texture* texture = nullptr;
  std::vector<Rect> clips;  // the last one holds
  Rect drawn_clip;
  int calls = 0, last_calls = 0;

  void Submit() {
    if (indices.empty()) return;
    SDL_RenderGeometryRaw(renderer, texture, &vertices[0].place.x, sizeof(Vertex), &vertices[0].color, sizeof(Vertex),
                          &vertices[0].texture.x, sizeof(Vertex), static_cast<int>(vertices.size()), indices.data(),
                          static_cast<int>(indices.size()), sizeof(int));
    vertices.clear();
    indices.clear();
    ++calls;
  }

  // `from` is the part of the spot in its pixels, `to` where it goes before the matrix.
  void Quad(const Atlas::Spot& spot, const Rect& from, const Matrix& matrix, const Rect& to, SDL_Color top,
            SDL_Color bottom) {
    const std::array<Vec2, 4> corners{matrix * Vec2{to.x, to.y}, matrix * Vec2{to.x + to.width, to.y},
                                      matrix * Vec2{to.x + to.width, to.y + to.height},
                                      matrix * Vec2{to.x, to.y + to.height}};
    const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    const auto [high, low] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    const Rect& clip = clips.back();
    if (right <= clip.x || low <= clip.y || left >= clip.x + clip.width || high >= clip.y + clip.height) return;
    if (texture != spot.texture || drawn_clip != clip) {
      Submit();
      texture = spot.texture;
      if (drawn_clip != clip) ApplyClip(clip);
    }
    constexpr float kTexel = 1.f / Atlas::kPageSize;
    const float u = (static_cast<float>(spot.x) + from.x) * kTexel, v = (static_cast<float>(spot.y) + from.y) * kTexel;
    const float u_end = u + from.width * kTexel, v_end = v + from.height * kTexel;
    const int first = static_cast<int>(vertices.size());
    vertices.insert(vertices.end(), {{{corners[0].x, corners[0].y}, top, {u, v}},
                                     {{corners[1].x, corners[1].y}, top, {u_end, v}},
                                     {{corners[2].x, corners[2].y}, bottom, {u_end, v_end}},
                                     {{corners[3].x, corners[3].y}, bottom, {u, v_end}}});
    indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
  }

  void ApplyClip(const Rect& clip) {
    const int left = static_cast<int>(std::lround(clip.x)), top = static_cast<int>(std::lround(clip.y));
    const SDL_Rect area{left, top, static_cast<int>(std::lround(clip.x + clip.width)) - left,
                        static_cast<int>(std::lround(clip.y + clip.height)) - top};
    SDL_RenderSetClipRect(renderer, &area);
    drawn_clip = clip;
  }

  const Atlas::Spot& FindPicture(const Picture& picture, int width, Shade shade, Atlas::Wrap wrap) {
    const Atlas::Key key = static_cast<Atlas::Key>(Kind::Picture) << 60 | static_cast<Atlas::Key>(wrap.x) << 59 |
                           static_cast<Atlas::Key>(wrap.y) << 58 | static_cast<Atlas::Key>(shade) << 56 |
                           static_cast<Atlas::Key>(picture.Id()) << 24 | static_cast<Atlas::Key>(width);
    if (const Atlas::Spot* known = atlas->Find(key)) return *known;
    Bitmap image = picture.Draw(width);
    if (shade == Shade::Silhouette) image = image.Silhouette();
    if (shade == Shade::Grey) image = Greyed(std::move(image));
    return atlas->Add(key, image, wrap);
  }

  const Atlas::Spot& FindLetter(char32_t letter, bool bold, int size, float outline) {
    const int quarters = static_cast<int>(std::lround(outline * 4));
    const Atlas::Key key = static_cast<Atlas::Key>(Kind::Letter) << 60 | static_cast<Atlas::Key>(bold) << 59 |
                           static_cast<Atlas::Key>(std::min(quarters, 255)) << 40 |
                           static_cast<Atlas::Key>(size) << 24 | letter;
    if (const Atlas::Spot* known = atlas->Find(key)) return *known;
    const LetterBitmap drawn = Fonts::Get().DrawLetter(letter, bold, size, static_cast<float>(quarters) / 4);
    return atlas->Add(key, drawn.image, {false, false}, drawn.left, drawn.top);
  }

  void DrawMask(float radius, float border, const Matrix& matrix, const Rect& to, float scale, const Color& top,
                const Color& bottom) {
    const int radius_halves = static_cast<int>(std::lround(radius * 2));
    const int border_halves = static_cast<int>(std::lround(border * 2));
    const Atlas::Key key = static_cast<Atlas::Key>(Kind::Panel) << 60 | static_cast<Atlas::Key>(radius_halves) << 20 |
                           static_cast<Atlas::Key>(border_halves);
    const Atlas::Spot* spot = atlas->Find(key);
    if (!spot) {
      spot =
          &atlas->Add(key, DrawPanelMask(static_cast<float>(radius_halves) / 2, static_cast<float>(border_halves) / 2));
    }
    // Corners keep their size, the middle is stretched between them. The pixel around smooths a turned panel's edge.
    const float mask = static_cast<float>(spot->width) / 2, corner = std::min(mask / scale, to.width / 2),
                corner_y = std::min(mask / scale, to.height / 2);
    const float edge = IsUpright(matrix) ? 0 : 0.5f, out = edge / scale;
    const std::array<float, 4> xs{to.x - out, to.x + corner, to.x + to.width - corner, to.x + to.width + out};
    const std::array<float, 4> ys{to.y - out, to.y + corner_y, to.y + to.height - corner_y, to.y + to.height + out};
    const std::array<float, 4> us{-edge, corner * scale, 2 * mask - corner * scale, 2 * mask + edge};
    const std::array<float, 4> vs{-edge, corner_y * scale, 2 * mask - corner_y * scale, 2 * mask + edge};
    std::array<SDL_Color, 4> colors;
    for (size_t i = 0; i < 4; ++i) {
      colors[i] = ToVertexColor(Lerp(top, bottom, std::clamp((ys[i] - to.y) / to.height, 0.f, 1.f)));
    }
    for (size_t y = 0; y < 3; ++y) {
      for (size_t x = 0; x < 3; ++x) {
        if (border > 0 && x == 1 && y == 1) continue;
        const Rect part{xs[x], ys[y], xs[x + 1] - xs[x], ys[y + 1] - ys[y]};
        if (part.width <= 0 || part.height <= 0) continue;
        Quad(*spot, {us[x], vs[y], us[x + 1] - us[x], vs[y + 1] - vs[y]}, matrix, part, colors[y], colors[y + 1]);
      }
    }
  }

  void DrawLetters(const TextLayout& text, const Matrix& matrix, const Color& tint, int count, float outline) {
    const float scale = matrix.MeanScale(), size = text.look.size * scale;
    const int step = LetterStep(size);
    // Letters that stand upright go onto whole pixels, which keeps them sharp.
    const bool upright = IsUpright(matrix) && std::abs(size / static_cast<float>(step) - 1) < 0.04f;
    const float unit = text.look.size / static_cast<float>(step);
    const SDL_Color plain = ToVertexColor((outline > 0 ? text.look.outline : text.look.color) * tint);
    for (const TextLayout::Glyph& glyph : std::span(text.glyphs).first(count)) {
      if (glyph.character <= ' ') continue;
      const Atlas::Spot& spot = FindLetter(glyph.character, text.look.bold, step, outline * scale);
      if (spot.width == 0) continue;
      const SDL_Color color =
          outline > 0 || glyph.color.a < 0 ? plain : ToVertexColor(glyph.color.WithAlpha(text.look.color.a) * tint);
      const Rect all{0, 0, static_cast<float>(spot.width), static_cast<float>(spot.height)};
      const float left = static_cast<float>(spot.left), top = static_cast<float>(spot.top);
      if (upright) {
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

Painter::Painter(SDL_Window* window) : impl_(std::make_unique<Impl>()) {
  SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
  impl_->renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
  if (!impl_->renderer) throw std::runtime_error(std::string("no way to draw: ") + SDL_GetError());
  impl_->atlas.emplace(impl_->renderer, kPages, [this] { impl_->Submit(); });
}

Painter::~Painter() {
  impl_->atlas.reset();
  SDL_DestroyRenderer(impl_->renderer);
}

Vec2 Painter::TargetSize() const {
  int width = 0, height = 0;
  SDL_GetRendererOutputSize(impl_->renderer, &width, &height);
  return {static_cast<float>(width), static_cast<float>(height)};
}

void Painter::Begin(Color clear) {
  const Vec2 size = TargetSize();
  impl_->clips.assign(1, {0, 0, size.x, size.y});
  impl_->calls = 0;
  impl_->atlas->NextFrame();
  SDL_RenderSetClipRect(impl_->renderer, nullptr);
  const SDL_Color color = ToVertexColor(clear);
  SDL_SetRenderDrawColor(impl_->renderer, color.r, color.g, color.b, 255);
  SDL_RenderClear(impl_->renderer);
  impl_->ApplyClip(impl_->clips[0]);
}

void Painter::End() {
  impl_->Submit();
  impl_->last_calls = impl_->calls;
  SDL_RenderPresent(impl_->renderer);
}

Bitmap Painter::Read() const {
  const Vec2 size = TargetSize();
  Bitmap bitmap(static_cast<int>(size.x), static_cast<int>(size.y));
  SDL_RenderSetClipRect(impl_->renderer, nullptr);
  if (SDL_RenderReadPixels(impl_->renderer, nullptr, SDL_PIXELFORMAT_ABGR8888, bitmap.pixels.data(),
                           bitmap.width * 4)) {
    throw std::runtime_error(std::string("the picture can't be read: ") + SDL_GetError());
  }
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
    const Atlas::Spot& spot = impl_->FindPicture(picture, step, shade, wrap);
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
        impl_->Quad(spot, from, placed, to, color, color);
      }
    }
  };
  if (look.flash < 1) draw(look.grey ? Shade::Grey : Shade::Own, ToVertexColor(look.tint, look.glow));
  if (look.flash > 0) draw(Shade::Silhouette, ToVertexColor(look.tint.WithAlpha(std::min(look.flash, 1.f)), look.glow));
}

void Painter::Draw(const PanelLook& panel, const Matrix& matrix, Vec2 size, Color tint) {
  if (size.x <= 0 || size.y <= 0 || tint.a <= 0) return;
  const float scale = matrix.MeanScale();
  Rect area{0, 0, size.x, size.y};
  if (IsUpright(matrix)) {  // edges on whole pixels
    const Vec2 start = matrix * Vec2{}, end = matrix * size;
    const Vec2 from = matrix.Back({std::round(start.x), std::round(start.y)});
    const Vec2 to = matrix.Back({std::round(end.x), std::round(end.y)});
    area = {from.x, from.y, to.x - from.x, to.y - from.y};
    if (area.width <= 0 || area.height <= 0) return;
  }
  const float radius = std::min({panel.radius, area.width / 2, area.height / 2}) * scale;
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
    if (inside.width > 0 && inside.height > 0) {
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
