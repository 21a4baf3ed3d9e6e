#pragma once
#include <SDL.h>

#include "engine/base/geometry.h"

namespace engine {

// The rectangles of a frame, kept until all are known, so that what later ones hide is never drawn. Without a graphics
// chip the time of a frame is that of its pixels, and one from a texture costs ten times as much as a plain one.
class Quads {
 public:
  struct Quad {
    Matrix matrix;
    Rect area;                       // before the matrix
    SDL_Color top, bottom;           // multiplied by alpha
    SDL_Texture* texture = nullptr;  // without one it is plain colour
    Rect from;                       // in the texture, which is 1 wide and high
  };

  explicit Quads(SDL_Renderer* renderer) : renderer_(renderer) {}

  void Add(const Quad& quad, const Rect& clip);
  // Tells that this area will be painted over, so that nothing that has been added so far shines through there.
  void Cover(const Matrix& matrix, const Rect& area, const Rect& clip);
  void Draw();  // all that has been added, and forgets it

  int calls = 0;  // to the renderer

 private:
  struct Waiting {
    Quad quad;
    Rect seen;  // on the target: its bounds within the clip
    Rect clip;
  };
  struct Hiding {
    Rect area;     // whole pixels of the target
    size_t below;  // so many quads lie under it
  };
  // What the quads of one call share.
  struct State {
    SDL_Texture* texture = nullptr;
    bool blends = true;
    std::optional<Rect> clip;
    bool operator==(const State&) const = default;
  };

  void DrawUncovered(const Waiting& waiting, const Rect& part, std::span<const Hiding> above);
  void Queue(const Waiting& waiting, const Rect& part);
  void Submit();

  SDL_Renderer* renderer_;
  std::vector<Waiting> waiting_;
  std::vector<Hiding> hiding_;
  State state_;
  std::vector<SDL_Vertex> vertices_;
  std::vector<int> indices_;
};

// For colours that are multiplied by their alpha.
SDL_BlendMode PremultipliedBlend();

}  // namespace engine
