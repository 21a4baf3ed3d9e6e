#include "events/minigames/attractions.h"
#include "events/minigames/bingo/bingo_rules.h"
#include "events/minigames/candy/candy_rules.h"
#include "events/minigames/cookie/cookie_rules.h"
#include "events/minigames/excavation/digging.h"
#include "events/minigames/gate/gate_run.h"
#include "events/minigames/marble/marble_rules.h"
#include "events/minigames/rps/rps_game.h"
#include "events/minigames/slimes/slime_run.h"
#include "events/minigames/war/war_game.h"
#include "events/season/event_widgets.h"
#include "goods/can_pay.h"
#include "goods/popup_head.h"
#include "shell/parts/cards.h"
#include "shell/popup.h"
#include "shell/red_dot.h"

using namespace engine;

namespace {

constexpr const char* kHub = "RaduLand_Info";

// The two draws of the season stand before the games.
constexpr Attraction kSpringBoxes{
    .popup = "이벤트봄맞이상자교환소", .texts = "", .look = {fair::kMeadow, "🎁", Color::Hex(0xa8e060)}};
constexpr Attraction kWheel{.popup = "룰렛뽑기", .texts = "", .look = {fair::kMeadow, "🎯", Color::Hex(0x6fd0ff)}};

constexpr const Attraction* kEntryButtons[]{&kSpringBoxes,       &kWheel, &kSlimeEvasion,   &kMiniGameWar,
                                            &kRockPaperScissors, &kCandy, &kCookieHouse,    &kGate,
                                            &kRaduMarble,        &kBingo, &kRelicExcavation};

MenuCard::Face FaceOf(const Attraction& game) {
  const std::string popup = game.popup;
  return {.picture = game.look.picture,
          .name = MinigameText(popup),
          .about = game.IsClosed() ? game.Opening() : MinigameText(popup + "_소개"),
          .color = game.IsClosed() ? theme::kSoft : game.look.color,
          .dot = DotRule::Waits(popup)};
}

Template Hub() {
  for (const Attraction* game : kEntryButtons) DotRule::LeadsTo(kHub, game->popup);
  return Popup<PopUp_abstract>(kHub, [](Ui& outer, PopUp_abstract& hub) {
    Ui ui(outer.Here(), kMinigameTexts);
    EventHead(ui, {.title = "제목",
                   .picture = "🎡",
                   .color = Color::Hex(0xff8ad8),
                   .goods = {Reword::이벤트코인, Reword::이벤트주사위}});
    std::vector<MenuEntry> tiles;
    for (const Attraction* game : kEntryButtons) {
      tiles.push_back({.face = [game] { return FaceOf(*game); },
                       .open =
                           [game, &hub] {
                             hub.Close();
                             OpenFromMinigameHub(game->popup);
                           }});
    }
    MenuCards(ui, std::move(tiles), 3, 1130);
  });
}
const Template kRaduLand = Hub();

}  // namespace

void OpenFromMinigameHub(const std::string& popup) {
  const auto* head = PopupManager::Open_PopUP_WithObj(popup).GetBelow<PopupHead>();
  if (head) head->close->AddClick([] { PopupManager::Open_PopUP(kHub); });
}

void ReturnToMinigames(const Attraction& game) {
  if (!Game().Of<Dates>().Of(Dated::Season).IsOpen()) return;  // it has ended during the game
  const bool again = game.price > 0 && !game.IsClosed() && CanPay({Reword::이벤트코인, game.price});
  again ? OpenFromMinigameHub(game.popup) : PopupManager::Open_PopUP(kHub);
}
