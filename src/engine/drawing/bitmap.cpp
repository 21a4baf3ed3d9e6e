#include "engine/drawing/bitmap.h"

#include <SDL_image.h>

namespace engine {

void Bitmap::SavePng(const std::filesystem::path& file) const {
  const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
      SDL_CreateRGBSurfaceWithFormatFrom(const_cast<Pixel*>(pixels.data()), width, height, 32, width * 4,
                                         SDL_PIXELFORMAT_ABGR8888),
      SDL_FreeSurface);
  if (!surface || IMG_SavePNG(surface.get(), file.c_str())) {
    throw std::runtime_error("can't write " + file.string() + ": " + SDL_GetError());
  }
}

void Bitmap::Put(const Bitmap& other, int x, int y) {
  for (int row = std::max(0, -y); row < other.height && y + row < height; ++row) {
    for (int column = std::max(0, -x); column < other.width && x + column < width; ++column) {
      At(x + column, y + row) = other.At(column, row);
    }
  }
}

namespace {

// Catmull and Rom's curve: between its neighbours a pixel stays what it is, and edges stay sharp.
float Weight(float x) {
  x = std::abs(x);
  if (x < 1) return (1.5f * x - 2.5f) * x * x + 1;
  if (x < 2) return ((-0.5f * x + 2.5f) * x - 4) * x + 2;
  return 0;
}

using Line = float __attribute__((vector_size(16)));  // the four channels of a pixel, worked on at once

// Scales each row to `new_width` and turns the result on its side, so that a second pass does the columns.
std::vector<Line> ScaleRows(const std::vector<Line>& source, int width, int height, int new_width) {
  std::vector<Line> result(static_cast<size_t>(new_width) * height);
  const float step = static_cast<float>(width) / new_width, spread = std::max(1.f, step);
  std::vector<float> weights;
  for (int x = 0; x < new_width; ++x) {
    const float center = (x + 0.5f) * step - 0.5f;
    const int first = static_cast<int>(std::ceil(center - 2 * spread));
    const int last = static_cast<int>(std::floor(center + 2 * spread));
    weights.clear();
    for (int i = first; i <= last; ++i) weights.push_back(Weight((i - center) / spread));
    const float sum = std::accumulate(weights.begin(), weights.end(), 0.f);
    const int from = std::max(first, 0), to = std::min(last, width - 1);
    for (int y = 0; y < height; ++y) {
      const Line* row = &source[static_cast<size_t>(y) * width];
      Line out{};
      for (int i = from; i <= to; ++i) out += row[i] * weights[i - first];
      result[static_cast<size_t>(x) * height + y] = out / sum;
    }
  }
  return result;
}

}  // namespace

Bitmap Bitmap::Resized(int new_width, int new_height) const {
  if (new_width == width && new_height == height) return *this;
  std::vector<Line> lines(pixels.size());
  for (size_t i = 0; i < pixels.size(); ++i) {
    for (int c = 0; c < 4; ++c) lines[i][c] = pixels[i][c];
  }
  lines = ScaleRows(ScaleRows(lines, width, height, new_width), height, new_width, new_height);
  Bitmap result(new_width, new_height);
  for (size_t i = 0; i < lines.size(); ++i) {
    const float alpha = std::clamp<float>(lines[i][3], 0.f, 255.f);
    for (int c = 0; c < 3; ++c)
      result.pixels[i][c] = static_cast<uint8_t>(std::clamp<float>(lines[i][c], 0.f, alpha) + 0.5f);
    result.pixels[i][3] = static_cast<uint8_t>(alpha + 0.5f);
  }
  return result;
}

Bitmap Bitmap::Silhouette() const {
  Bitmap result(width, height);
  for (size_t i = 0; i < pixels.size(); ++i) result.pixels[i].fill(pixels[i][3]);
  return result;
}

}  // namespace engine
