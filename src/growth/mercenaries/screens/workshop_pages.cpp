#include "engine/base/numbers.h"
#include "engine/motion/tween.h"
#include "growth/mercenaries/screens/piece_cell.h"
#include "shell/parts/reveal.h"

// The pages of the popup "용병장비" on which spinel is processed and pieces are made.

using namespace engine;

namespace {

constexpr std::array kBatches{50, 250, 500};

int SpinelsHeld(size_t kind) { return Game().Of<SoldierEquipment>().가공된스피넬.at(kind); }

Picture PictureOf(ProcessWith payment) {
  return payment == ProcessWith::Tickets ? kProcessingTicket : GameManager::Reword_EnumToImg(Reword::스피넬);
}

// The same once more, for the same price.
struct Again {
  Picture pays;
  int price = 0;
  std::function<void()> run = nullptr;  // none: it isn't offered
};

// What came of processing or making, one by one.
struct ResultPopup : PopUp_abstract {
  Part<Object> cells;
  Part<Reveal> reveal;
  Part<Button> retry, done;
  Part<Text> price;

  void Show(std::vector<std::pair<PieceCell::Face, int>> results, const Again& again = {}) {
    Ui ui(*cells, {});
    std::vector<Reveal::Step> steps;
    for (auto& [face, count] : results) {
      if (count == 0) continue;
      face.count = Publiclibrary::Times(count, "x ");
      PieceCell* cell = PieceCellOf(ui, {.height = 120});
      cell->Show(face);
      steps.push_back({.object = &cell->object(), .rarity = *face.rarity, .delay = 0.2f});
    }
    retry->object().Parent()->Show(again.run != nullptr);
    retry->icon->Set(again.pays);
    price->Set(Publiclibrary::Change_Unit(again.price));
    retry->OnClick([this, run = again.run] {
      Close();
      run();
    });
    for (const Part<Button>& button : {retry, done}) button->object().Hide();
    reveal->Play(std::move(steps), [this] {
      for (const Part<Button>& button : {retry, done}) button->object().Show();
    });
  }
};

void ShowSpinels(ResultPopup& popup, const SpinelCounts& won, const Again& again) {
  std::vector<std::pair<PieceCell::Face, int>> results;
  for (size_t kind = 0; kind < won.size(); ++kind) results.emplace_back(PieceCell::OfSpinel(kind, 0), won[kind]);
  popup.Show(std::move(results), again);
}

const Template kResult = MercenaryPopup<ResultPopup>(
    "용병장비결과", "용병장비",
    [](Ui& ui, ResultPopup& popup) {
      Title(ui, "결과");
      ui.Panel(theme::kWell, {.flow = Flow::Column, .padding = 16},
               [&] { popup.cells = ui.Grid(SoldierEquipment::kRatings, {.gap = 8}, nullptr); });
      ui.Row({.gap = 12}, [&] {
        ui.Free({.height = 68, .grow = 1}, [&] {
          const Box row{.flow = Flow::Row, .gap = 8, .padding = {10, 6}, .along = Align::Center, .fill = true};
          popup.retry = ui.Button(theme::kBright, row, [&] {
            ui.Text("다시시도", theme::kButtonText);
            ui.Image({}, {.width = 36, .height = 36});
            popup.price = ui.Text({}, theme::kButtonText);
          });
        });
        ui.Free({.height = 68, .grow = 1}, [&] {
          popup.done = ui.Button("확인", theme::kGold, {.fill = true});
          BackButton(*popup.done);
          popup.reveal = SkipButton(ui, {.fill = true});
        });
      });
    },
    [](ResultPopup& popup) { ShowSpinels(popup, {18, 14, 10, 5, 3}, {kProcessingTicket, 50, [] {}}); });

ResultPopup& OpenResult() { return PopupManager::Open<ResultPopup>("용병장비결과"); }

void Process(ProcessWith payment, int count) {
  const auto won = 스피넬가공(payment, count);
  if (!won) return;
  ShowSpinels(OpenResult(), *won,
              {PictureOf(payment), ProcessingPrice(payment, count), [=] { Process(payment, count); }});
}

// The grindstone, with the five kinds that come of it.
struct SoldierEquipment_SpinelProcessing : MercenaryScreen<Component> {
  std::array<PieceCell*, kSpinelKinds> held{};
  std::array<Button*, kBatches.size()> 스피넬가공_티켓Btns{};

  void Refresh() override {
    for (size_t kind = 0; kind < held.size(); ++kind) held[kind]->Show(PieceCell::OfSpinel(kind, SpinelsHeld(kind)));
    for (size_t i = 0; i < kBatches.size(); ++i) {
      const bool enough =
          Game().Of<SoldierEquipment>().스피넬가공티켓 >= ProcessingPrice(ProcessWith::Tickets, kBatches[i]);
      스피넬가공_티켓Btns[i]->SetLook(enough ? theme::kGold : theme::kTooDear);
    }
  }
};

// The workbench: which spinel, how many pieces, and for whom.
struct SoldierEquipment_Make : MercenaryScreen<Component> {
  PieceOrder order;
  std::array<PieceCell*, kSpinelKinds + 1> 재화선택Btns{};
  Part<Input> 제작수량입력Input;
  Part<Button> 최대제작수량선택Btn;
  std::vector<SoldierCard*> cards;

  void Created() override {
    WhileAlive(제작수량입력Input->Changed, [this](const std::string& text) {
      order.count = text.empty() ? std::nullopt : std::optional(ParseNumber<int64_t>(text));
      if (order.count) SetMost(false);
    });
  }
  void Hidden() override { Reset(); }
  void Reset() {
    order = {.count = order.count};
    Refresh();
  }
  void SetMost(bool most) {
    order.most = most;
    if (most) 제작수량입력Input->Set("");
    Refresh();
  }
  void Make() {
    const std::optional<PieceCounts> made = 제작(order);
    if (!made) return;
    std::vector<std::pair<PieceCell::Face, int>> results;
    for (const EquipmentPiece& piece : PiecesOf(order.soldier)) {
      results.emplace_back(PieceCell::Of(piece), made->at(results.size()));
    }
    OpenResult().Show(std::move(results));
    Reset();
  }
  void Refresh() override {
    for (int kind = 0; PieceCell * cell : 재화선택Btns) {
      PieceCell::Face face{.picture = "🧺", .rarity = Rarity::Divine, .count = EquipmentText("모두")};
      if (kind != PieceOrder::kAllKinds) {
        face = PieceCell::OfSpinel(kind, SpinelsHeld(kind));
        face.dim = SpinelsHeld(kind) < kSpinelsAPiece;
      }
      face.chosen = kind++ == order.spinel;
      cell->Show(face);
    }
    최대제작수량선택Btn->SetLook(order.most ? theme::kBright : theme::kBlue);
    ShowOwned(cards, order.soldier);
  }
};

}  // namespace

void MakingPage(Ui& ui) {
  auto& page = ui.Here().Add<SoldierEquipment_Make>();
  ui.Text("제작_재료", theme::kBody);
  ui.Grid(3, {.gap = 8}, [&] {
    for (int kind = 0; PieceCell * &cell : page.재화선택Btns) {
      cell = PieceCellOf(ui, {.height = 122});
      cell->선택Btn->OnClick([&page, kind] {
        page.order.spinel = kind;
        page.SetMost(page.order.most || kind == PieceOrder::kAllKinds);
      });
      ++kind;
    }
  });
  ui.Row({.gap = 10}, [&] {
    page.제작수량입력Input = ui.Input("제작_수량", 10, {.height = 64, .grow = 1});
    page.제작수량입력Input->digits_only = true;
    page.최대제작수량선택Btn = ui.Button("최대", theme::kBlue, {.width = 180, .height = 64});
    page.최대제작수량선택Btn->OnClick(
        [&page] { page.SetMost(!page.order.most || page.order.spinel == PieceOrder::kAllKinds); });
  });
  ui.Text("제작_용병", theme::kBody);
  page.cards = OwnedCards(ui, 136, [&page](SoldierType soldier) {
    page.order.soldier = soldier;
    page.Refresh();
  });
  ui.Button("⚒️", "제작하기", theme::kGold, {.grow = 1})->OnClick([&page] { page.Make(); });
}

void ProcessingPage(Ui& ui) {
  auto& page = ui.Here().Add<SoldierEquipment_SpinelProcessing>();
  ui.Panel(theme::kWell, {.grow = 1}, [&] {
    ui.Image("effects/glow", {.width = 400, .height = 400})->look.tint = Color::Hex(0xff7ab8, 0.6f);
    for (const auto [side, size] : {std::pair{-1.f, 220.f}, {1.f, 170.f}}) {
      Object& wheel = ui.Image("⚙️", {.width = size, .height = size, .offset = {side * (size / 2 + 50), 10}})->object();
      Tween::TurnTo(wheel, -360 * side, size / 25, Ease::Linear).Loop().RealTime().Play();
    }
    ui.Image(GameManager::Reword_EnumToImg(Reword::스피넬), {.width = 130, .height = 130, .offset = {0, -10}});
    ui.Text("가공안내", theme::kCentered, {.width = 600, .anchor = {0.5f, 1}, .offset = {0, -16}});
  });
  ui.Grid(kSpinelKinds, {.gap = 6}, [&] {
    for (PieceCell*& cell : page.held) cell = PieceCellOf(ui, {.height = 124});
  });
  for (size_t i = 0; const int count : kBatches) {
    ui.Panel(theme::kCard, {.flow = Flow::Row, .gap = 12, .padding = 18}, [&] {
      ui.Text("가공횟수", theme::kHeading, {.grow = 1})->Fill(count);
      const std::string tickets = std::to_string(ProcessingPrice(ProcessWith::Tickets, count));
      Button* by_tickets = ui.Button(kProcessingTicket, tickets, theme::kGold, {.width = 170, .height = 72});
      by_tickets->OnClick([count] { Process(ProcessWith::Tickets, count); });
      page.스피넬가공_티켓Btns[i++] = by_tickets;
      Material_Box* by_spinel = PriceButton(ui, {}, {.width = 200, .height = 72});
      by_spinel->Setting(Reword::스피넬, ProcessingPrice(ProcessWith::Spinel, count));
      by_spinel->button->OnClick([count] { Process(ProcessWith::Spinel, count); });
    });
  }
}
