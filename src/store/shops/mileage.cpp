#include "store/shops/mileage.h"

#include "goods/exchange_popup.h"
#include "goods/goods_kinds.h"
#include "goods/goods_widgets.h"
#include "goods/paid_action.h"
#include "goods/popup_head.h"
#include "shell/deeds.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"

using namespace engine;

namespace {

using enum Reword;

// Goods, price, amount, exchanges a week, counter.
constexpr MileageEntry kEntries[]{
    {스피넬, 2000, 75000, 20, &Mileage_Store::Mileage_Spinel_Count},
    {유물잔해, 3000, 2000, 10, &Mileage_Store::Mileage_Powder_Count},
    {찢어진비급서, 3000, 4000, 10, &Mileage_Store::Mileage_SwordPaper_Count},
    {용병의징표, 2000, 300, 10, &Mileage_Store::Mileage_SoldierMark_Count},
    {메리트권, 4000, 2, 5, &Mileage_Store::Mileage_Merit_Count},
    {디메리트권, 4000, 2, 5, &Mileage_Store::Mileage_DeMerit_Count},
    {황금열쇠, 4000, 1, 10, &Mileage_Store::Mileage_GoldTicket_Count},
    {수련장이용권, 12000, 1, 5, &Mileage_Store::Mileage_Training_Count},
    {펫초기화권, 5000, 1, 1, &Mileage_Store::Mileage_PetSkillReset_Count},
    {전직티켓, 5000, 1, 1, &Mileage_Store::Mileage_JobSkillReset_Count},
    {빛나는제련석, 12000, 1, 2, &Mileage_Store::Mileage_ShiningStone_Count},
    {에테르, 2000, 5500, 5, &Mileage_Store::Mileage_Ether_c},
    {운명포인트, 2500, 30, 5, &Mileage_Store::Mileage_DestinyPoint_c},
    {홀리몰리뽑기티켓, 2500, 10, 10, &Mileage_Store::Mileage_HolyMoly_c},
    {각성촉진제, 2000, 50, 10, &Mileage_Store::Mileage_Accelerant_c},
    {암시장이용권, 8000, 3, 5, &Mileage_Store::Mileage_DarkTicket_c},
};

struct MileageInfo : ExchangePopup {
  const MileageEntry* entry = nullptr;
  Part<Text> left;

  void Init(const MileageEntry& opened) {
    entry = &opened;
    left->Fill(opened.Left(), opened.MaxCount);
  }
  int Most() const override { return entry->Left(); }
  PaidAction Offer(int count) const override { return entry->Exchange(count); }
};

const Template kExchange = Popup<MileageInfo>(
    "마일리지교환소",
    [](Ui& ui, MileageInfo& popup) {
      Head(ui, {.title = "제목", .about = "설명", .picture = GameManager::Reword_EnumToImg(마일리지)});
      popup.left = ui.Text("남은횟수", theme::kCentered);
      Deal(ui, popup);
    },
    [](MileageInfo& popup) { popup.Init(kEntries[0]); });

struct Mileage_Normal : Component {
  const MileageEntry* entry = nullptr;
  Part<Text> 구매횟수;
  Part<Material_Box> 가격;
  Part<Object> sold_out;

  void Created() override {
    가격->button->OnClick([this] {
      if (entry->Exchange(1).WouldRunOrTell()) PopupManager::Open<MileageInfo>("마일리지교환소").Init(*entry);
    });
    WhileShown(entry->Made(), [this](int made) {
      구매횟수->Set(Format("[{0}/{1}]", made, entry->MaxCount));
      가격->Setting(entry->Exchange(1));
      가격->button->object().Show(entry->Left() > 0);
      sold_out->Show(entry->Left() == 0);
    });
  }
};

}  // namespace

const MileageEntry& MileageEntry::Of(Reword kind) {
  const auto entry = std::ranges::find(kEntries, kind, &MileageEntry::재화);
  if (entry == std::end(kEntries)) throw std::out_of_range("mileage doesn't buy " + EnumName(kind));
  return *entry;
}

Property<int>& MileageEntry::Made() const { return Game().Of<Mileage_Store>().*counter; }

PaidAction MileageEntry::Exchange(int count) const {
  return {
      .conditions = {{count > 0 && count <= Left(), InfoType::구매불가능}},
      .price = {{마일리지, BigInteger(price) * count}},
      .log = {"마일리지", {{"교환횟수", count}, {"구입전마일리지", HeldCount(마일리지)}, {"재화타입", EnumName(재화)}}},
      .change =
          [this, count] {
            Made() += count;
            Tell(Deed::MileageSpent, count);
          },
      .gain = {{재화, BigInteger(amount) * count}},
      .tell = [] { Publiclibrary::NoticePoPUP_Global(InfoType::구매완료); },
  };
}

void MileageEntries(Ui& ui) {
  ui.Grid(3, {.gap = 10}, [&] {
    for (const MileageEntry& entry : kEntries) {
      const Box cell{.flow = Flow::Column, .gap = 6, .padding = 10, .across = Across::Center};
      ui.Part<Mileage_Normal>(cell, [&](Mileage_Normal& item) {
        item.entry = &entry;
        item.object().Add<Panel>(theme::kCard);
        ui.Text({}, theme::kSmall, {.height = 56})->Set(GameManager::EnumToString(entry.재화));
        GoodsFrame(ui, {entry.재화, entry.amount}, 96);
        item.구매횟수 = ui.Text({}, theme::kLevel);
        item.가격 = PriceButton(ui, {}, {.width = 180, .height = 58});
        item.가격->button->object().name = EnumName(entry.재화);
        item.sold_out =
            &ui.Panel(theme::kWell, {.width = 180, .height = 58}, [&] { ui.Text("교환완료", theme::kNote); })->object();
      });
    }
  });
}
