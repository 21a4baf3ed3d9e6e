#pragma once
#include "goods/popup_head.h"
#include "server/dates.h"

class GoodsCounter;

// The head of every event popup and minigame: a Head with the time that its season has left and its end date. Such a
// popup closes when a new season begins.
//
//   EventHead(ui, {.title = "제목", .picture = "🎲", .color = theme::kCyan, .goods = {Reword::이벤트코인}});
PopupHead* EventHead(engine::Ui& ui, HeadLook look, Dated season = Dated::Season);
struct OfTheSeason : engine::Component {};

// A prize is credited and saved before it is shown. This keeps the balances on screen from telling it meanwhile:
//
//   screen.curtain = &ui.Here().Add<PrizeCurtain>();
//   …
//   curtain->Lower({prize});   // right after the action
//   curtain->Lift();           // at the reveal; closing the screen lifts it too
class PrizeCurtain : public engine::Component {
 public:
  void Lower(const std::vector<_Reword_Item>& prizes);
  void Lift();
  void Hidden() override { Lift(); }

 private:
  std::vector<engine::Ref<GoodsCounter>> held_;
};
