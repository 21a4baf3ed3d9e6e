#pragma once
#include "battle/hero/rig.h"
#include "battle/scenery.h"

// The world behind the title: the hero wanders through the dawn.
class TitleScenery : public engine::Component {
 public:
  void Created() override;
  void Frame() override;
  void Destroyed() override;
  void ZoomStart();  // once his rows are there: comes close to the hero, unless he stops

  float pace = 1;  // of his steps

 private:
  Scenery* scenery_ = nullptr;
  Rigmar_SpriteList* hero_ = nullptr;
  float steps_ = 0;
};
