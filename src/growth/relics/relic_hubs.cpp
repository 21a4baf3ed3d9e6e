#include "goods/can_pay.h"
#include "goods/exchanges.h"
#include "goods/popup_head.h"
#include "growth/relics/bonus_tile.h"
#include "growth/relics/relic_chain.h"
#include "growth/relics/relics.h"
#include "progress/quests/quest_finger.h"
#include "shell/game_manager.h"
#include "shell/parts/cards.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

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
                            .total = total};
    };
    cards.push_back({face, [&entry] { PopupManager::Open_PopUP(entry.popup); }});
  }
  return cards;
}

std::span<const RelicEntry> InRelicHub() { return RelicEntry::All().first(RelicEntry::kInRelicHub); }

// --- The relic hub ---

// The way to an exchange, for who can pay for one trade.
struct ExchangeDoor {
  const char* name;  // and the key of its label
  const char* popup;
  Reword pays;
  int least;
};
constexpr ExchangeDoor kDoors[]{
    {"Relics_Store_Artifacts", "유물잔해변환소", Reword::유물잔해, kDebrisToProcess},
    {"Relics_Store_Ether", "에테르변환소", Reword::에테르, 550},
    {"Relics_Store_SoliderMark", "용병의징표변환소", Reword::바친제물, 30},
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
        for (const ExchangeDoor& door : kDoors) {
          const Picture goods = GameManager::Reword_EnumToImg(door.pays);
          ui.Button(goods, door.name, theme::kBlue, {.height = 68, .grow = 1, .padding = 6})->OnClick([&door] {
            if (CanPay({door.pays, door.least})) return PopupManager::Open_PopUP(door.popup);
            Publiclibrary::NoticePoPUP_Global(InfoType::재화부족);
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
          .total = RelicEntry::kInRelicHub};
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
