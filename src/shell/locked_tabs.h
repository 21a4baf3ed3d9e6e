#pragma once
#include "shell/tabs.h"

// The tab bars whose tabs the player's progress unlocks.

// Radu's tab, and Mori's, which opens when Radu has grown up.
class InfoTab_펫 : public InfoTab_Condition {
 public:
  void Created() override;
  bool 단계별조건가져오기(int tab) override;
  void 잠금개방알림(int tab) override;
};

// Normal manuals, their awakening, and the secret arts. Opens on the awakening once that is reached.
class InfoTab_비급각성 : public InfoTab_Condition {
 public:
  void Created() override;
  bool 단계별조건가져오기(int tab) override;
  void 잠금개방알림(int tab) override;
};

// Levels, reinforcement and transcendence of the armour.
class InfoTab_방어구 : public InfoTab_Condition {
 public:
  void Created() override;
  bool 단계별조건가져오기(int tab) override;
  void 잠금개방알림(int tab) override;
};

// The relics' bar. Its third tab does nothing until the hero has come far.
class Info_IntensiveArtifact_Tab : public Info_Tab {
 public:
  void Created() override;
};
