#pragma once
#include "prelude.h"

namespace engine {

// Pixels in memory: red, green, blue, alpha, with the colours already multiplied by alpha.
struct Bitmap {
  using Pixel = std::array<uint8_t, 4>;
  int width = 0, height = 0;
  std::vector<Pixel> pixels;

  Bitmap() = default;
  Bitmap(int width_, int height_) : width(width_), height(height_), pixels(static_cast<size_t>(width_) * height_) {}
  Pixel& At(int x, int y) { return pixels[static_cast<size_t>(y) * width + x]; }
  const Pixel& At(int x, int y) const { return pixels[static_cast<size_t>(y) * width + x]; }

  void SavePng(const std::filesystem::path& file) const;  // throws when it can't be written
  // Puts another one onto this one; what doesn't fit is left out.
  void Put(const Bitmap& other, int x, int y);

  // Scaled with a sharp filter that neither flickers when it shrinks nor shows steps when it grows.
  Bitmap Resized(int new_width, int new_height) const;
  // The same shape in white, for tints that cover a picture's own colours.
  Bitmap Silhouette() const;
};

}  // namespace engine
