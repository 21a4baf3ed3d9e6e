#pragma once
#include "engine/objects/object.h"

// How a scene is seen, where it differs from these. One of the scene's objects has it.
struct SceneView : engine::Component {
  struct Look {
    float zoom = 10;  // half of the height that is seen, in units
    bool interface_shown = true;
    const char* music = nullptr;  // that of another scene
    bool has_panel = false;       // of its own, where the interface's would open
  };
  explicit SceneView(const Look& view) : look(view) {}
  const Look look;
};
