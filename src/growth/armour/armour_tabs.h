#pragma once
#include "shell/tabs.h"

// Levels, reinforcement and transcendence of the armour.
class InfoTab_방어구 : public InfoTab_Condition {
 public:
  void Created() override;
  bool 단계별조건가져오기(int tab) override;
  void 잠금개방알림(int tab) override;
};
