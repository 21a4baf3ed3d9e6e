#include "engine/motion/flourish.h"
#include "engine/motion/tween.h"
#include "goods/confirm_box.h"
#include "growth/relics/board_popup.h"
#include "growth/relics/relic_chain.h"
#include "growth/runes/rune_workshops.h"

using namespace engine;

namespace {

constexpr size_t kPieces = RuneWorkshop::kPiecesOfItem;
constexpr std::array kEmblems{"🔥", "🌊", "⚡", "🍃"};  // by item

// A disc of four shards, which grows piece by piece and glows once it is complete.
struct RuneFigure : Component {
  Part<Button> button;
  Part<Image> glow, emblem;
  std::array<Image*, kPieces> shards{};
};

RuneFigure* RuneOf(Ui& ui, float size) {
  return ui.Part<RuneFigure>({.width = size, .height = size}, [&](RuneFigure& rune) {
    rune.glow = ui.Image("effects/glow", {.width = size * 1.7f, .height = size * 1.7f});
    for (float turn = 0; Image * &shard : rune.shards) {
      shard = ui.Image("runes/shard", {.fill = true});
      shard->object().rotation = std::exchange(turn, turn + 90);
    }
    rune.emblem = ui.Image({}, {.width = size * 0.32f, .height = size * 0.32f});
    rune.button = ui.Button("", theme::kPlain, {.fill = true});
  });
}

struct Rune_Info : OpeningBoard {
  const RuneWorkshop* workshop = nullptr;
  std::vector<RuneFigure*> items;
  Part<BonusTile> bench;
  Part<Material_Box> 룬강화, 룬완성_제련석, 룬완성_스피넬;
  Part<Text> 룬완성추가효과_text, 룬완성잠금;

  size_t ChosenItem() const { return chosen / kPieces; }
  bool IsReady(size_t item) const { return !workshop->State().아이템[item] && workshop->PiecesAtMax(item) == kPieces; }

  Openings Places() const override { return workshop->Places(); }
  BonusTile::Face FaceOf(size_t index) const override {
    const RuneWorkshop::Piece& piece = workshop->pieces[index];
    const int level = workshop->State().조각[index];
    const bool complete = workshop->State().아이템[index / kPieces];
    // The entry's own picture tells the tier's colours.
    const std::string_view tier = RelicEntry::Of(workshop->name).picture;
    return {
        .picture = Picture(Format("runes/piece_{0}{1}", index % kPieces + 1, tier.substr(tier.find('?')))),
        .name = RelicText("룬조각", RelicText(Format("룬_{0}", index / kPieces + 1)), index % kPieces + 1),
        .stat = piece.bonus.Name(),
        .values = BonusStep(piece.bonus, piece.Value(level, complete),
                            level < workshop->max_level ? std::optional(piece.Value(level + 1, false)) : std::nullopt),
        .done = level,
        .total = workshop->max_level,
        .closed = !IsOpen(index)};
  }
  void ShowItem(size_t item) {
    RuneFigure& rune = *items[item];
    const bool complete = workshop->State().아이템[item];
    for (size_t i = 0; i < kPieces; ++i) {
      rune.shards[i]->look.tint = IsOpen(item * kPieces + i) ? color : theme::kSoft.WithAlpha(0.14f);
    }
    rune.glow->look.tint = complete ? Lerp(color, theme::kWhite, 0.5f) : color.WithAlpha(0);
    rune.emblem->Set(kEmblems[item]);
    rune.emblem->look.grey = !complete;
    Shine(rune.object(), complete);
    Pulse(rune.object(), IsReady(item));
  }
  void ShowBench() override {
    OpeningBoard::ShowBench();
    for (size_t item = 0; item < items.size(); ++item) ShowItem(item);
    const BonusTile::Face face = FaceOf(chosen);
    bench->Show(face);
    Offer(*룬강화, workshop->LevelUp(chosen), !face.closed && face.done < face.total);

    const int at_max = workshop->PiecesAtMax(ChosenItem());
    const bool complete = workshop->State().아이템[ChosenItem()], ready = IsReady(ChosenItem());
    룬완성추가효과_text->Fill(RelicText(Format("룬_{0}", ChosenItem() + 1)), RuneWorkshop::kCompletePercent);
    룬완성추가효과_text->SetColor(complete ? theme::kGreen : theme::kSoft);
    룬완성잠금->Set(RelicText(complete ? "룬완성됨" : "룬완성잠금", at_max, kPieces));
    룬완성잠금->object().Show(!ready);
    Offer(*룬완성_제련석, workshop->Complete(ChosenItem(), true), ready);
    Offer(*룬완성_스피넬, workshop->Complete(ChosenItem(), false), ready);
  }

  void Created() override {
    룬강화->button->OnClick([this] {
      if (!workshop->LevelUp(chosen).Run()) return;
      Update();
      for (BonusTile* raised : {tiles[chosen], bench.Get()}) raised->Celebrate();
    });
    룬강화->button->ClickWhileHeld();
    룬완성_제련석->button->OnClick([this] { Complete(true); });
    룬완성_스피넬->button->OnClick([this] { Complete(false); });
    for (size_t item = 0; item < items.size(); ++item) {
      items[item]->button->OnClick([this, item] { Choose(item * kPieces); });
    }
    OpeningBoard::Created();
    // Only the chosen item shows its buttons, so one that waits to be completed comes first.
    for (size_t item = 0; item < items.size(); ++item) {
      if (IsReady(item)) return Choose(item * kPieces);
    }
  }
  void RandomBuy() override {
    ConfirmBox{.title = RelicText("랜덤개방"),
               .text = RelicText("룬개방질문"),
               .picture = RelicEntry::Of(workshop->name).picture,
               .price = open_random->Price(),
               .yes = [self = Ref(this)] { self->OpenRandom(); }}
        .Open();
  }
  void TellOpened(size_t index) override {
    Tween::PopIn(items[index / kPieces]->shards[index % kPieces]->object()).RealTime().Play();
  }
  void Complete(bool with_stones) {
    if (!workshop->Complete(ChosenItem(), with_stones).Run()) return;
    Update();
    Burst(items[ChosenItem()]->object(), color);
  }
};

Template PopupOf(const RuneWorkshop& workshop) {
  const auto fill = [&workshop](Ui& own, Rune_Info& popup) {
    Ui ui(own.Here(), kRelicWords);
    popup.workshop = &workshop;
    popup.color = RelicEntry::Of(workshop.name).color;
    RelicHead(ui, workshop.name, {Reword::스피넬, Reword::유물잔해, Reword::빛나는제련석});
    while (popup.items.size() < kEmblems.size()) {
      ui.Row({.gap = 8}, [&] {
        popup.items.push_back(RuneOf(ui, 104));
        ui.Grid(2, {.grow = 1, .gap = 4}, [&] {
          for (size_t i = 0; i < kPieces; ++i) popup.AddTile(ui, BonusTile::Shape::Plate);
        });
      });
    }
    popup.bench = BonusTileOf(ui, BonusTile::Shape::Row, popup.color, [&] {
      popup.open_chosen = BenchButton(ui, "룬제작", {.width = 190, .height = 96});
      popup.룬강화 = BenchButton(ui, "강화", {.width = 190, .height = 96});
    });
    popup.bench->object().GetLayout().box.height = 168;
    ui.Panel(theme::kWell, {.height = 108, .flow = Flow::Row, .gap = 8, .padding = {14, 8}}, [&] {
      popup.룬완성추가효과_text = ui.Text("룬완성효과", theme::kNote, {.grow = 1});
      popup.룬완성잠금 = ui.Text({}, theme::Aligned(theme::kLevel, Align::End), {.width = 300});
      popup.룬완성_제련석 = BenchButton(ui, "룬완성", {.width = 160, .height = 84});
      popup.룬완성_스피넬 = BenchButton(ui, "룬완성", {.width = 180, .height = 84});
    });
    popup.open_random = BenchButton(ui, "랜덤개방", {.height = 84});
  };
  return Popup<Rune_Info>(workshop.name, fill, nullptr, kRelicWindow);
}
const Template kWorkshops[]{PopupOf(RuneWorkshop::kAll[0]), PopupOf(RuneWorkshop::kAll[1]),
                            PopupOf(RuneWorkshop::kAll[2]), PopupOf(RuneWorkshop::kAll[3])};

}  // namespace
