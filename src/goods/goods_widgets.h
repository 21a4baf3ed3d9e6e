#pragma once
#include "engine/widgets/ui.h"
#include "goods/reword.h"

struct PaidAction;

// How goods appear on screens. The functions add a widget to the place that is being filled:
//
//   ShowGoods(ui, Reword::골드);                            // what the player has
//   screen.price = PriceButton(ui);                         // later: screen.price->Setting(Promote()), a PaidAction
//   for (const _Reword_Item& item : rewards) GoodsFrame(ui, item);

// Goods have flown from the field to the counter that shows them, whose picture hops then.
inline engine::Signal<Reword> GoodsArrived;

// Goods burst out of a widget and fly to their counter, or without one up to the header. It is only seen.
void FlyGoods(engine::Object& widget, Reword kind);

// The amount that the player has of one kind, kept up to date while it is visible.
class GoodsCounter : public engine::Component {
 public:
  void Created() override;
  Reword kind{};
  engine::Part<engine::Text> 재화표시;
  engine::Part<engine::Image> picture;  // none where nothing arrives
};
GoodsCounter* ShowGoods(engine::Ui& ui, Reword kind, const engine::Box& box = {.height = 44, .grow = 1});

// A price, in red where the player has too little. The button on which it stands turns grey while it would refuse, but
// can be tapped. When another price or other goods have come under the finger, it takes no tap for a moment. What would
// take much at once asks first, unless the screen does; a yes counts for more of the same.
class Material_Box : public engine::Component {
 public:
  void Setting(const PaidAction& action);               // the most that it can cost now, in all kinds
  void Setting(const PaidAction& action, size_t part);  // one of them alone
  void Setting(Reword kind, const BigInteger& count);
  void Setting(std::vector<_Reword_Item> price);
  bool 재화구매가능여부확인() const;
  const std::vector<_Reword_Item>& Price() const { return price_; }

  engine::Part<engine::Image> 재화이미지;
  engine::Part<engine::Text> 재화표시;
  engine::Part<engine::Button> button;             // none in a list of prices
  engine::ButtonLook look = engine::theme::kGold;  // of the button, unless it would refuse

 private:
  friend Material_Box* PriceButton(engine::Ui& ui, std::string_view label, const engine::Box& box);
  void 현재개수_색표시();
  void Press(const std::function<void()>& step);
  std::vector<_Reword_Item> price_;
  std::map<Reword, BigInteger> agreed_;  // to what he has said yes
  std::vector<std::pair<engine::Image*, engine::Text*>> parts_;
  std::vector<engine::Connection> held_;
  bool refuses_ = false;      // for other reasons than its price
  bool in_attempts_ = false;  // it goes as far as the goods do
};
Material_Box* PriceBox(engine::Ui& ui, const engine::Box& box = {.height = 44});
// With a label, the price stands below it.
Material_Box* PriceButton(engine::Ui& ui, std::string_view label = {},
                          const engine::Box& box = {.width = 200, .height = 64});

// Whether a tap on such a button would ask before it takes that.
bool AsksFirst(const std::vector<_Reword_Item>& price);

// Goods on the frame of their grade, with their count.
class MaterialSetting : public engine::Component {
 public:
  void Set(const _Reword_Item& item);  // a count of 0 isn't shown
  engine::Part<engine::Panel> 재화테두리;
  engine::Part<engine::Image> 재화;
  engine::Part<engine::Text> count;
};
MaterialSetting* GoodsFrame(engine::Ui& ui, const _Reword_Item& item = {}, float size = 88);
