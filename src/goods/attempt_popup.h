#pragma once
#include "goods/attempts.h"
#include "goods/goods_widgets.h"
#include "goods/popup_head.h"
#include "shell/popup.h"
#include "shell/tabs.h"

// The popup of all that is raised by chance, 1 to 30 attempts a press: it shows the chance and the most that the press
// can cost, plays the gauge, drops the marks in and adds up what was spent and what each value has gained. Meanwhile it
// takes no press and doesn't close.
//
//   struct ArmorResult_Info : AttemptPopup {
//     Offer NextOffer() const override { return {.picture = …, .name = …, .chance = 90}; }
//     AttemptPress Attempts(int count) override { return RaiseArmor(piece, count); }
//   };
//   const Template kArmor = Popup<ArmorResult_Info>("방어구강화팝업", [](Ui& ui, ArmorResult_Info& popup) {
//     AttemptScreen(ui, popup, {.title = "제목", .picture = "🛡️", .goods = {Reword::스피넬, Reword::바친제물}});
//   });
class AttemptPopup : public PopUp_abstract {
 public:
  struct Value {
    std::string name, now, next;
  };
  struct Offer {
    engine::Picture picture;
    std::string name;           // with its level
    std::string note;           // below it: the bonus of a losing streak
    std::vector<Value> values;  // that a level raises
    double chance = 100;        // per cent
  };
  virtual Offer NextOffer() const = 0;           // first asked when the popup starts, so after its opener has filled it
  virtual AttemptPress Attempts(int count) = 0;  // without a price at the highest level
  virtual void RunShown(const AttemptRun&) {}    // the last mark has fallen

  // Makes a press and shows its run, unless one is being shown; for a second button, such as a ticket's.
  void Press(const AttemptPress& press);
  virtual void Show_Info();
  bool 강화진행중 = false;

  engine::Part<PopupHead> head;
  engine::Part<engine::Object> stage;  // around the picture: a figure of the screen's own can stand there
  engine::Part<engine::Image> picture, glow;
  engine::Part<engine::Text> name, note, 강화확률_text, GageText, hint;
  engine::Part<engine::Slider> gauge;
  engine::Part<engine::Object> values, 강화성공여부패널, totals;
  engine::Part<Info_Counting> 버튼선택들;
  engine::Part<Material_Box> price;
  engine::Part<engine::Button> 강화;

  void Started() override;

 private:
  void ShowPrice();
  engine::Routine Gage_Increase(AttemptRun run);
  void ShowValues(const std::vector<Value>& shown);
  void SetGauge(float share);
  void AddMark(AttemptResult result);
  void ShowTotals(const AttemptRun& run);
  std::vector<Value> before_;  // the last press
};
// `beside` puts further buttons before the one that reinforces.
void AttemptScreen(engine::Ui& ui, AttemptPopup& popup, const HeadLook& head, const engine::Ui::Fill& beside = nullptr);
