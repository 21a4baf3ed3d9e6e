#pragma once
#include "shell/tabs.h"

// Normal manuals, secret arts and manual traits. Opens on the arts once they are reached.
class InfoTab_비급각성 : public InfoTab_Condition {
 public:
  void Created() override;
  bool 단계별조건가져오기(int tab) override;
  void 잠금개방알림(int tab) override;
};
