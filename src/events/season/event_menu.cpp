#include "events/season/event_menu.h"

#include "events/season/event_widgets.h"
#include "events/season/months.h"
#include "shell/parts/cards.h"
#include "shell/popup.h"
#include "shell/red_dot.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

constexpr const char* kMenu = "이벤트";
constexpr TextsOf Say{kMenu};

// A stall of the fair. Its popup's name is also the key of the tile's texts.
struct Stall {
  const char *popup, *picture;
  uint32_t color;
};
constexpr Stall kStalls[]{
    {"Event_Exchange_Info", "🍉", 0x6fe08a},
    {"Event_Mission_Info", "🧺", 0xffa850},
    {"Event_MissionAdventure_Info", "🧭", 0x5fd8d0},
    {"EventAccess_Info", "⏰", 0x7eb6ff},
    {"EventPass_Root_Panel", "🎫", 0xffd75a},
    {"RaduLand_Info", "🎡", 0xff8ad8},
    {"Event_Collections_Exchange", "🔠", 0xc49aff},
    {"SantasGift_Info", "🎅", 0xff7a70},
    {"GiftofJune_Info", "🌸", 0xffa0c8},
    {"EventRoulette_Info", "🎰", 0xffc94a},
    {"NewYearExchange", "🧧", 0xff8a5a},
    {"이벤트상점", "🛍️", 0x9aa8ff},
};

MenuEntry TileOf(const Stall& stall) {
  return {.face =
              [&stall] {
                return MenuCard::Face{.picture = stall.picture,
                                      .name = Say(stall.popup),
                                      .about = Say(std::string("설명_") + stall.popup),
                                      .color = Color::Hex(stall.color),
                                      .dot = DotRule::Waits(stall.popup)};
              },
          .open = [&stall] { PopupManager::Open_PopUP(stall.popup); }};
}

Template Menu() {
  for (const Stall& stall : kStalls) DotRule::LeadsTo(kMenu, stall.popup);
  return Popup<PopUp_abstract>(kMenu, [](Ui& ui, PopUp_abstract&) {
    const FairMonth& month = FairMonth::Now();
    EventHead(ui, {.title = "제목",
                   .about = month.name,
                   .picture = month.Dress(kFairTent),
                   .color = month.Light(),
                   .goods = {Reword::이벤트재화, Reword::이벤트코인, Reword::이벤트재화2}});
    std::vector<MenuEntry> tiles;
    for (const Stall& stall : kStalls) tiles.push_back(TileOf(stall));
    MenuCards(ui, std::move(tiles), 3, 1130);
  });
}
const Template kEventMenu = Menu();

}  // namespace

void CloseEventPopups() {
  for (PopUp_abstract* popup : World::Get().FindAll<PopUp_abstract>()) {
    const std::string& name = popup->object().Parent()->name;
    const auto is_it = [&](const Stall& stall) { return name == stall.popup; };
    if (popup->Get<OfTheSeason>() || std::ranges::any_of(kStalls, is_it)) popup->Close();
  }
}
