#pragma once
#include "engine/object.h"

// The world behind the title: the hero wanders through the dawn.
class TitleScenery : public engine::Component {
 public:
  void Created() override;
  void Destroyed() override;
  void ZoomStart();  // comes close to the hero

  float pace = 1;  // of his steps
};
