#pragma once
#include "engine/base/geometry.h"
#include "engine/drawing/bitmap.h"

namespace engine {

// A letter or its outline, drawn in white, and where its top left corner lies from the letter's origin on the base
// line.
struct LetterBitmap {
  Bitmap image;
  int left = 0, top = 0;
};

// The game's letters and emoji, read from the fonts of the machine. Lengths without a size are in text sizes.
class Fonts {
 public:
  static constexpr float kMiddle = 0.36f;  // of most letters, above the base line
  static constexpr float kEmojiSize = 1.15f;

  static Fonts& Get();

  bool HasLetter(char32_t letter) const;
  float Advance(char32_t letter, bool bold) const;
  // `outline` is in pixels; 0 draws the letter itself.
  LetterBitmap DrawLetter(char32_t letter, bool bold, int size, float outline) const;

  // An emoji may be a sequence of characters that make one picture.
  bool HasEmoji(std::string_view emoji) const;
  Bitmap DrawEmoji(std::string_view emoji) const;  // empty where there is none

 private:
  Fonts();
  ~Fonts();
  struct Impl;
  std::unique_ptr<Impl> impl_;
};

}  // namespace engine
