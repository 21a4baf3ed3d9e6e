#pragma once
#include "engine/widgets/ui.h"

// The main screen's tab bar. Its panels are templates of the kind Panel (캐릭터_0723, 능력치상점, 장비, 스킬); each
// fills `kPanelBox`, the lower part of the screen down to the bar. A tab is there as soon as its panel's template is,
// which its first `PanelPage` brings.
class Info_BottomTab : public engine::Component {
 public:
  static constexpr float kHeight = 92, kPanelTop = 838;
  static constexpr engine::Box kPanelBox{.width = engine::kScreen.x,
                                         .height = engine::kScreen.y - kHeight - kPanelTop,
                                         .padding = {14, 14, 14, 4},
                                         .anchor = {0, 0},
                                         .offset = {0, kPanelTop}};

  static bool Has(std::string_view panel);
  // Opens a tab, or closes it where it is open.
  void OpenPanel(int index);
  void 이전탭닫기();
  bool IsOpen() const { return Root->IsOn(); }
  void Created() override;
  void Started() override;  // the stat shop is open from the start, for it is what a player needs first

  static Info_BottomTab* Make(engine::Ui& ui);

 private:
  static constexpr int kNone = 100;
  struct Tab {
    engine::Button* button;
    engine::Object* panel = nullptr;  // made when it is first opened
  };
  std::map<int, Tab> tabs_;
  engine::Part<engine::Object> Root;
  int BeforeIndex = kNone, closed_by_mode_ = kNone;
};
