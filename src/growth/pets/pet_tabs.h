#pragma once
#include "shell/tabs.h"

// Radu's tab, and Mori's, which opens when Radu has grown up.
class InfoTab_펫 : public InfoTab_Condition {
 public:
  void Created() override;
  bool 단계별조건가져오기(int tab) override;
  void 잠금개방알림(int tab) override;
};
