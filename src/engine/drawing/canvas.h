#pragma once
#include <SDL.h>

#include "engine/base/geometry.h"
#include "engine/drawing/bitmap.h"

namespace engine {

// All that is drawn is made of these.
struct Quad {
  static constexpr int kPlain = -1;

  Matrix matrix;
  Rect area;              // before the matrix
  SDL_Color top, bottom;  // multiplied by alpha
  int page = kPlain;      // whose pixels these colours tint
  Rect from;              // on the page; a size below 0 mirrors
  Rect part;              // of the window: nothing is drawn outside

  bool IsOpaque() const { return page == kPlain && top.a == 255 && bottom.a == 255; }
  std::array<Vec2, 4> Corners() const;  // in the window
  Rect Bounds() const;
  Vec2 Share(Vec2 place) const;  // how far across and down it a place of the window lies, from 0 to 1
  SDL_Color ColorAt(float down) const;
};

// Whole pixels of the window that are painted over: nothing shines through there of the first `above` quads.
struct Cover {
  Rect area;
  size_t above;
};

// Its sides stay along those of the window, so any rectangle can be cut from it.
inline bool IsStraight(const Matrix& matrix) { return matrix.b == 0 && matrix.c == 0; }

inline bool Holds(const Rect& outer, const Rect& inner) {
  return outer.x <= inner.x && outer.y <= inner.y && outer.x + outer.width >= inner.x + inner.width &&
         outer.y + outer.height >= inner.y + inner.height;
}

// What turns quads into a window's pixels: the graphics chip or, where there is none, the processor.
class Canvas {
 public:
  static constexpr int kPageSize = 2048;

  // SDL_RENDER_DRIVER=opengles2 asks for the chip's way on any machine.
  static std::unique_ptr<Canvas> Of(SDL_Window* window);
  virtual ~Canvas() = default;

  virtual Vec2 Size() const = 0;
  virtual void ExpectPage() {}  // one more may be added later
  virtual void AddPage() = 0;
  virtual void Put(const Bitmap& image, int page, int x, int y) = 0;
  virtual void Draw(std::span<const Quad> quads, std::span<const Cover> covers) = 0;
  virtual void Show() = 0;
  virtual bool Read(Bitmap& into) const = 0;  // which has its size

  int calls = 0;  // batches of quads that were drawn
};

// None for a window whose pixels can't be written to.
std::unique_ptr<Canvas> MakeProcessorCanvas(SDL_Window* window);

}  // namespace engine
