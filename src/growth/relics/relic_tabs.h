#pragma once
#include "shell/tabs.h"

// The relics' bar. Its third tab does nothing until the hero has come far.
class Info_IntensiveArtifact_Tab : public Info_Tab {
 public:
  void Created() override;
};
