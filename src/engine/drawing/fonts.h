#pragma once
#include "engine/base/geometry.h"
#include "engine/drawing/bitmap.h"

namespace engine {

// A picture, or a letter or its outline in white.
struct Stamp {
  Bitmap image;
  // Of a letter: where its top left corner lies from its origin on the base line, and the text size that it is for.
  int left = 0, top = 0, size = 0;
};

// The game's letters and emoji, read from the fonts of the machine. Lengths without a size are in text sizes.
class Fonts {
 public:
  static constexpr float kMiddle = 0.36f;  // of most letters, above the base line
  static constexpr float kEmojiSize = 1.15f;

  static Fonts& Get();

  bool HasLetter(char32_t letter) const;  // else another font draws it, or it is a box
  float Advance(char32_t letter, bool bold) const;
  // `outline` is in pixels; 0 draws the letter itself.
  Stamp DrawLetter(char32_t letter, bool bold, int size, float outline) const;

  // An emoji may be a sequence of characters that make one picture. These two may be called by any thread.
  bool HasEmoji(std::string_view emoji) const;
  Bitmap DrawEmoji(std::string_view emoji) const;  // empty where there is none

 private:
  Fonts();
  ~Fonts();
  struct Impl;
  std::unique_ptr<Impl> impl_;
};

}  // namespace engine
