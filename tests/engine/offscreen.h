#pragma once
#include <SDL.h>

#include "engine/drawing/painter.h"
#if __has_feature(address_sanitizer)
#include <sanitizer/lsan_interface.h>
#endif

// A painter without a screen, for tests that look at pictures.
class Offscreen {
 public:
  Offscreen(int width, int height) {
    // What graphics drivers never free isn't ours to find. They stay loaded, else all their memory would count as lost.
#if __has_feature(address_sanitizer)
    const __lsan::ScopedDisabler no_leak_check;
#endif
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
    static const bool ready = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0 && SDL_GL_LoadLibrary(nullptr) == 0;
    if (!ready) throw std::runtime_error(SDL_GetError());
    window = SDL_CreateWindow("", 0, 0, width, height, SDL_WINDOW_OPENGL);
    if (!window) throw std::runtime_error(SDL_GetError());
    painter.emplace(window);
  }
  ~Offscreen() {
    painter.reset();
    SDL_DestroyWindow(window);
  }
  Offscreen(const Offscreen&) = delete;

  SDL_Window* window;
  std::optional<engine::Painter> painter;
};
