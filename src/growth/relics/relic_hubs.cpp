#include "goods/can_pay.h"
#include "goods/popup_head.h"
#include "growth/relics/bonus_tile.h"
#include "growth/relics/relic_chain.h"
#include "growth/relics/relic_draws.h"
#include "growth/relics/relics.h"
#include "growth/relics/ruins.h"
#include "growth/runes/rune_workshops.h"
#include "growth/smeltery/smelteries.h"
#include "growth/smeltery/soul_bottles.h"
#include "shell/game_manager.h"
#include "shell/parts/cards.h"
#include "shell/parts/finger_marks.h"
#include "shell/popup.h"
#include "shell/red_dot.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

// --- What calls to a link of the chain ---

bool DrawIsCheap(DrawOffer::Kind kind) {
  return std::ranges::any_of(DrawOffer::All(),
                             [kind](const DrawOffer& offer) { return offer.kind == kind && offer.IsCheap(); });
}
bool IsCheap(int spinel) { return CanSpare({Reword::스피넬, spinel}); }
bool CanOpenOne(const Openings& places) {
  return !places.Closed().empty() && CanPay({Reword::유물잔해, std::min(places.RandomPrice(), places.prices.chosen)});
}

bool Calls(const RuinSite& site) {
  const Relics::Ruins& state = site.State();
  for (size_t i = 0; i < site.finds.size(); ++i) {
    if (state.Open[i] && state.Levels[i] < site.cap(i) && IsCheap(site.finds[i].spinel)) return true;
  }
  return CanOpenOne(site.Places());
}
bool Calls(const SmelterySite& site) {
  const SmelteryState::Smelter& state = site.State();
  for (size_t i = 0; i < site.slots.size(); ++i) {
    if (state.Buy_List[i] && !state.Items[i].IsComplete() && IsCheap(site.slots[i].spinel)) return true;
  }
  return CanOpenOne(site.Places());
}
bool Calls(const BottleShelf& shelf) {
  for (size_t i = 0; i < shelf.bottles.size(); ++i) {
    const BottleShelf::Item& item = shelf.State(i);
    const bool filling = item.Soul_Infusion < 100;
    if (filling ? IsCheap(shelf.bottles[i].spinel) : !item.IsComplete() && CanPay(shelf.UnsealPrice(i))) return true;
  }
  return false;
}
bool Calls(const RuneWorkshop& workshop) {
  const auto& [open, levels, items] = workshop.State();
  for (size_t i = 0; i < levels.size(); ++i) {
    if (open[i] && levels[i] < workshop.max_level && IsCheap(workshop.level_spinel)) return true;
  }
  return CanOpenOne(workshop.Places());
}
bool NextStepIsCheap(std::string_view popup) {
  if (popup == "유물팝업") return DrawIsCheap(DrawOffer::Kind::유물뽑기);
  if (popup == "고대유적지") return DrawIsCheap(DrawOffer::Kind::유적지유물뽑기);
  const auto among = [popup](const auto& family) {
    return std::ranges::any_of(family, [popup](const auto& one) { return one.name == popup && Calls(one); });
  };
  return among(RuinSite::kAll) || among(SmelterySite::kAll) || among(BottleShelf::kAll) || among(RuneWorkshop::kAll);
}

// Only the newest link, since each is stronger than those before it. The last ones have their cards beside the relics'.
const DotRule kOuterHubDot("신유물", [] { return NextStepIsCheap(RelicEntry::Newest().popup); });
const DotRule kHubDot("유물", [] {
  return !RelicEntry::All()[RelicEntry::kInRelicHub].Lock().empty() && DotRule::Waits("신유물");
});

std::vector<MenuEntry> CardsOf(std::span<const RelicEntry> entries) {
  std::vector<MenuEntry> cards;
  for (const RelicEntry& entry : entries) {
    const auto face = [&entry] {
      const auto [done, total] = entry.progress();
      return MenuCard::Face{.picture = entry.picture,
                            .name = TextsOf{entry.popup}("제목"),
                            .about = TextsOf{entry.popup}("설명"),
                            .color = entry.color,
                            .lock = entry.Lock(),
                            .done = done,
                            .total = total,
                            .dot = &entry == &RelicEntry::Newest() && NextStepIsCheap(entry.popup)};
    };
    cards.push_back({face, [&entry] { PopupManager::Open_PopUP(entry.popup); }});
  }
  return cards;
}

std::span<const RelicEntry> InRelicHub() { return RelicEntry::All().first(RelicEntry::kInRelicHub); }

// --- The relic hub ---

// The ways to the exchanges.
constexpr struct {
  const char *name, *counter;  // the name is also the key of its label
  Reword goods;                // which the label names
} kDoors[]{
    {"Relics_Store_Artifacts", "유물잔해변환소", Reword::유물잔해},
    {"Relics_Store_Ether", "에테르변환소", Reword::에테르},
    {"Relics_Store_SoliderMark", "용병의징표변환소", Reword::용병의징표},
};

struct 유물_Info : PopUp_abstract {
  Part<Scroll> list;

  void Started() override {
    PopUp_abstract::Started();
    if (Game().Of<Relics>().Awakened_Soulbowl_CompleteCheck()) list->SetPlace(1);
  }
};

const Template kRelicHub = Popup<유물_Info>(
    "유물",
    [](Ui& ui, 유물_Info& popup) {
      Head(ui, {.title = "제목",
                .about = "설명",
                .picture = "🏺",
                .color = theme::kOrange,
                .goods = {Reword::스피넬, Reword::유물잔해, Reword::빛나는제련석}});
      popup.list = MenuCards(ui, CardsOf(InRelicHub()), 1, 940);
      NameCards(popup.list->object(), {InRelicHub().front().popup});
      ui.Row({.gap = 8}, [&] {
        for (const auto& [name, counter, goods] : kDoors) {
          const Picture picture = GameManager::Reword_EnumToImg(goods);
          ui.Button(picture, name, theme::kBlue, {.height = 68, .grow = 1, .padding = 6})->OnClick([counter] {
            PopupManager::Open_PopUP(counter);
          });
        }
      });
      // The mine sells its gems here too, by a row of its own making.
      Template::Of("Relics_Store_Mine").Make(ui.Here());
    },
    nullptr, kRelicWindow);

// --- The outer hub ---

MenuCard::Face RelicHubFace() {
  return {.picture = "🏺",
          .name = RelicText("제목"),
          .about = RelicText("설명"),
          .color = theme::kOrange,
          .done = static_cast<int>(std::ranges::count_if(InRelicHub(), &RelicEntry::IsComplete)),
          .total = RelicEntry::kInRelicHub,
          .dot = DotRule::Waits("유물")};
}

const Template k신유물_Info = Popup<PopUp_abstract>(
    "신유물",
    [](Ui& ui, PopUp_abstract&) {
      Head(ui, {.title = "제목", .about = "설명", .picture = "🗝️", .color = theme::kYellow});
      std::vector<MenuEntry> cards = CardsOf(RelicEntry::All().subspan(RelicEntry::kInRelicHub));
      cards.insert(cards.begin(), {RelicHubFace, [] { PopupManager::Open_PopUP("유물"); }});
      NameCards(MenuCards(ui, std::move(cards))->object(), {"유물"});
    },
    nullptr, kRelicWindow);

}  // namespace
