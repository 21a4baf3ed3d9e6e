#include "progress/passes/track_view.h"

#include "engine/motion/flourish.h"
#include "goods/goods_widgets.h"
#include "shell/parts/grades.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"
#include "store/purchases/product_widgets.h"

using namespace engine;
using Lane = RewardTrack::Lane;

// A step: its two rewards, and its mark on the way.
struct TrackRow : Component {
  struct Cell {
    Part<Button> button;
    Part<MaterialSetting> goods;
    Part<Text> CountText;
    Part<Object> Complete_Panel, LockPanel;
  };
  std::array<Cell, 2> cells;  // by lane
  Part<Panel> way_in, way_out, marker;
  Part<Text> needs;
};

namespace {

constexpr float kRowHeight = 112, kWayWidth = 168;
constexpr std::array kLaneColors{theme::kCyan, theme::kViolet};

PanelLook Way(bool walked) {
  const Color color = walked ? theme::kYellow : Color::Hex(0x3e4670);
  return {.top = color, .bottom = color};
}

void BuildCell(Ui& ui, TrackRow::Cell& cell) {
  const Box box{.width = 0, .height = kRowHeight - 10, .grow = 1, .flow = Flow::Row, .gap = 6, .padding = 10};
  cell.button = ui.Button(theme::kBlue, box, [&] {
    cell.goods = GoodsFrame(ui, {}, 80);
    cell.CountText = ui.Text({}, theme::kCentered, {.grow = 1});
    const Box on_goods{.width = 54, .height = 54, .anchor = {0, 0.5f}, .offset = {50, 16}, .apart = true};
    cell.Complete_Panel = &ui.Image("progress/stamp", on_goods)->object();
    cell.Complete_Panel->rotation = -12;
    cell.LockPanel =
        &ui.Image("🔒", {.width = 30, .height = 30, .anchor = {1, 0}, .offset = {-6, 6}, .apart = true})->object();
  });
}

void BuildRow(Ui& ui, TrackRow& row) {
  ui.Set({.flow = Flow::Row});
  BuildCell(ui, row.cells[0]);
  ui.Free({.width = kWayWidth, .height = kRowHeight}, [&] {
    row.way_in = ui.Panel({}, {.width = 12, .height = kRowHeight / 2, .anchor = {0.5f, 0}});
    row.way_out = ui.Panel({}, {.width = 12, .height = kRowHeight / 2, .anchor = {0.5f, 1}});
    row.marker = ui.Panel(theme::kWell, {.width = kWayWidth - 12, .height = 46},
                          [&] { row.needs = ui.Text({}, theme::kSmall, {.fill = true}); });
  });
  BuildCell(ui, row.cells[1]);
}

void LaneHead(Ui& ui, Lane lane) {
  const bool paid = lane == Lane::Paid;
  const Box box{.width = 0, .height = 50, .grow = 1, .flow = Flow::Row, .gap = 8, .along = Align::Center};
  ui.Panel(TintedCard(kLaneColors[paid]), box, [&] {
    ui.Image(paid ? "👑" : "🎁", {.width = 32, .height = 32});
    ui.Text({}, theme::kBody)->Set(PassText(paid ? "유료" : "무료"));
  });
}

}  // namespace

TrackView* TrackViewOf(Ui& ui, float list_height) {
  return ui.Part<TrackView>({.flow = Flow::Column, .gap = 10}, [&](TrackView& view) {
    ui.Panel(theme::kWell, {.height = 48},
             [&] { view.progress = ui.Text({}, theme::Colored(theme::kCentered, theme::kYellow), {.fill = true}); });
    ui.Row([&] {
      LaneHead(ui, Lane::Free);
      ui.Free({.width = kWayWidth}, [&] { ui.Image("🚩", {.width = 40, .height = 40}); });
      LaneHead(ui, Lane::Paid);
    });
    view.list = ui.List<TrackRow>(kRowHeight, {.height = list_height}, BuildRow);
    view.list->gap = 0;
    ui.Row({.gap = 10}, [&] {
      view.claim_all = ui.Button("", theme::kGold, {.height = 68, .grow = 1});
      view.claim_all->SetText(PassText("모두받기"));
      view.offers = ui.Row({.gap = 10}, nullptr);
    });
  });
}

void TrackView::Created() {
  claim_all->OnClick([this] {
    if (!track_->Waits()) return Publiclibrary::NoticePoPUP_Global(InfoType::보상획득불가능);
    if (!track_->rules.lanes_apart) return Claim(RewardTrack::kBothLanes);
    for (const Lane lane : RewardTrack::kBothLanes) Claim({&lane, 1});
  });
}

void TrackView::Show(const RewardTrack& track, std::string pattern) {
  track_ = &track;
  progress_ = std::move(pattern);
  if (IsShown()) Shown();
}

void TrackView::Shown() {
  if (!track_) return;
  following_.clear();
  track_->Follow(following_, [view = Ref<TrackView>(this)] {
    if (view) view->Update();  // a closed one is told that it is hidden only at the frame's end
  });
  ShowOffers();
  Update();
  const std::vector<RewardTrack::Prize> due = track_->Due();
  list->ScrollToRow(due.empty() ? track_->Reached() : due.front().step);
}

// A button for each product that opens the paid lane.
void TrackView::ShowOffers() {
  offers->DestroyChildren();
  Ui ui(*offers, "패스");
  const std::vector<std::string>& products = track_->rules.products;
  for (const std::string& product : products) {
    const char* label = products.size() == 1 ? "구매" : product == products.front() ? "기본" : "프리미엄";
    BuyButton(ui, product, {.height = 68, .padding = {12, 0}}, ui.Find(label));
  }
}

void TrackView::Update() {
  progress->Set(Format(progress_, track_->Amount(track_->Progress())));
  offers->Show(!track_->IsBought());
  const bool waits = track_->Waits();
  claim_all->SetLook(waits ? theme::kGold : theme::kGrey);
  Shine(claim_all->object(), waits);
  list->Show(track_->Steps(), [this](TrackRow& row, size_t step) { Fill(row, step); });
}

void TrackView::Fill(TrackRow& row, size_t step) {
  const size_t reached = track_->Reached();
  row.way_in->look = Way(step < reached);
  row.way_out->look = Way(step + 1 < reached);
  row.way_out->object().Show(step + 1 < track_->Steps());
  row.marker->look = step < reached ? theme::kGoldPanel : theme::kLockedCard;
  row.marker->look.radius = 23;
  row.needs->SetLook(step < reached ? theme::Sized(theme::kGoldText, theme::kSmallestText) : theme::kSmall);
  row.needs->Set(track_->Amount(track_->Needs(step)));

  for (const Lane lane : RewardTrack::kBothLanes) {
    const TrackRow::Cell& cell = row.cells[lane == Lane::Paid];
    const _Reword_Item reward = track_->Reward(step, lane);
    const bool claimed = track_->IsClaimed(step, lane), waits = track_->Waits(step, lane);
    PanelLook& look = cell.button->panel->look;
    look = claimed ? theme::kLockedCard : TintedCard(waits ? theme::kYellow : kLaneColors[lane == Lane::Paid]);
    if (waits) look.border = theme::kYellow, look.border_width = 3;
    cell.goods->Set({reward.reword, 0});
    cell.goods->재화->look.grey = claimed;
    cell.CountText->Set(track_->CountText(reward.Count));
    cell.CountText->SetColor(claimed ? theme::kSoft : theme::kWhite);
    cell.Complete_Panel->Show(claimed);
    cell.LockPanel->Show(lane == Lane::Paid && !track_->IsBought());
    Shine(cell.button->object(), waits);
    cell.button->OnClick([this, step, lane] {
      if (!track_->Waits(step, lane) && !track_->rules.any_tap) return;
      track_->rules.lanes_apart ? Claim({&lane, 1}) : Claim(RewardTrack::kBothLanes);
    });
  }
}

void TrackView::Claim(std::span<const Lane> lanes) {
  const std::vector<RewardTrack::Prize> due = track_->Due(lanes);
  if (!track_->Get_All_Reward(lanes)) return;
  for (const auto& [step, lane, goods] : due) {
    if (TrackRow* row = list->At(step)) FlyGoods(row->cells[lane == Lane::Paid].goods->object(), goods.reword);
  }
  Update();
}
