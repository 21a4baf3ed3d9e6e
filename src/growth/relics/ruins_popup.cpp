#include "goods/confirm_box.h"
#include "growth/relics/board_popup.h"
#include "growth/relics/relic_chain.h"
#include "growth/relics/ruins.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

struct RuinsPopup : OpeningBoard {
  const RuinSite* site = nullptr;
  Part<BonusTile> bench;
  Part<Material_Box> Buy_Spinel, ConfirmBuy;
  Json visit;  // its levels, for the log

  Openings Places() const override { return site->Places(); }
  void TellOpened(size_t index) override {
    Publiclibrary::NoticePoPUP(TextsOf{site->name}(site->opened_notice, index + 1));
  }
  BonusTile::Face FaceOf(size_t index) const override {
    BonusTile::Face face = BonusTile::FaceOf(site->finds[index].row, site->State().Levels[index], site->cap(index));
    face.name = Format("{0}. {1}", index + 1, face.name);
    face.closed = !IsOpen(index);
    return face;
  }
  void ShowBench() override {
    OpeningBoard::ShowBench();
    const BonusTile::Face face = FaceOf(chosen);
    bench->Show(face);
    Offer(*Buy_Spinel, site->LevelUp(chosen, visit), !face.closed && face.done < face.total);
    Offer(*ConfirmBuy, site->StoneOffer(), !RelicEntry::Of(site->name).IsComplete());
    if (site->table != "Corrosion") return;
    for (size_t i = 0; i < tiles.size(); ++i) Corrode(*tiles[i], i);
    Corrode(*bench, chosen);
  }
  // A corroded find gets its own colours back as it is purified.
  void Corrode(BonusTile& tile, size_t index) const {
    const bool purified = site->State().Levels[index] >= site->cap(index);
    tile.picture->look.tint = purified ? theme::kWhite : Color::Hex(0xa8d070);
    tile.color = purified ? theme::kCyan : color;
    tile.Light(&tile == tiles[chosen]);
  }

  void Created() override {
    Buy_Spinel->button->OnClick([this] {
      if (site->LevelUp(chosen, visit).Run()) Raised({chosen});
    });
    Buy_Spinel->button->ClickWhileHeld();
    ConfirmBuy->button->OnClick([this] {
      if (!site->StoneOffer().WouldRunOrTell()) return;
      ConfirmBox{.title = RelicText("확정강화"),
                 .text = RelicText("확정강화질문", site->stone_levels),
                 .picture = GameManager::Reword_EnumToImg(Reword::빛나는제련석),
                 .price = ConfirmBuy->Price(),
                 .yes = [self = Ref(this)] { self->Raised(self->site->ShiningStoneBuy()); }}
          .Open();
    });
    OpeningBoard::Created();
  }
  void Raised(const std::vector<size_t>& finds) {
    Update();
    for (const size_t index : finds) tiles[index]->Celebrate();
    if (std::ranges::count(finds, chosen) > 0) bench->Celebrate();
  }
  void Hidden() override { site->Leave(std::exchange(visit, {})); }
};

Template PopupOf(const RuinSite& site) {
  const auto fill = [&site](Ui& ui, RuinsPopup& popup) {
    popup.site = &site;
    popup.color = RelicEntry::Of(site.name).color;
    RelicHead(ui, site.name, {Reword::스피넬, Reword::유물잔해, Reword::빛나는제련석});
    ui.Grid(2, {.gap = 8}, [&] {
      while (popup.tiles.size() < site.finds.size()) popup.AddTile(ui, BonusTile::Shape::Plate);
    });
    popup.bench = BonusTileOf(ui, BonusTile::Shape::Row, popup.color, [&] {
      popup.open_chosen = BenchButton(ui, "선택개방", {.width = 190, .height = 96});
      popup.Buy_Spinel = BenchButton(ui, "강화", {.width = 190, .height = 96});
    });
    popup.bench->object().GetLayout().box.height = 168;
    ui.Row({.gap = 10}, [&] {
      popup.open_random = BenchButton(ui, "랜덤개방");
      popup.ConfirmBuy = BenchButton(ui, "확정강화");
    });
  };
  return Popup<RuinsPopup>(site.name, fill, nullptr, kRelicWindow);
}
const Template kRuins[]{PopupOf(RuinSite::kAll[0]), PopupOf(RuinSite::kAll[1])};

}  // namespace
