#pragma once
#include "backend/request.h"
#include "goods/reword.h"
#include "shell/text_tables.h"

// Something the player can do with his goods, in one description: what it costs, whether it would run and why not, and
// the run itself. A feature gives it by a function without a screen; a step that isn't given is left out.
//
//   PaidAction Promote() {
//     Weapon& weapon = Game().Of<Weapon>();
//     return {
//         .conditions = {{weapon.Weapon_Type < kLast, InfoType::최대강화}},
//         .price = {{Reword::스피넬, Cost()}, {Reword::커버스톤, 10}},
//         .log = {"무기승급", {{"단계", *weapon.Weapon_Type}}},
//         .change = [&weapon] { ++weapon.Weapon_Type; },  // runs later, so it holds no local variable by reference
//         .tell = [] { Publiclibrary::NoticePoPUP_Global(InfoType::강화성공); },
//     };
//   }
//
// Whoever needs to know asks it, and repeats neither its conditions nor its price. It describes one moment, so ask a
// new one after a change. That takes microseconds, and must neither change anything nor draw by chance: `change` does.
//
//   price->Setting(Promote());                                      // the label of a PriceButton
//   const DotRule kDot("무기", [] { return Promote().WouldRun(); });  // the red dot
//   button->OnClick([this] { if (Promote().Run()) Update(); });     // checks all of it again
//
// A reward is one without a price. Where the service has a say, as over a mail, a receipt or a guild's goods, its
// requests go in the transaction of the save:
//
//   PaidAction{.gain = goods, .requests = {backend::ReceiveMail(kind, id)}, .tell = [&] { FoldAway(); }}.Run();
struct [[nodiscard]] PaidAction {
  using Notice = std::variant<InfoType, std::string>;
  struct Condition {
    bool holds;
    Notice notice;  // shown where it doesn't
  };
  struct Log {
    std::string title;
    Json content = Json::object();
  };

  std::vector<Condition> conditions = {};
  std::vector<_Reword_Item> price = {};    // positive counts
  bool price_first = false;                // where goods and a condition are missing, the player is told of the goods
  std::vector<_Reword_Item> at_most = {};  // what `change` may pay besides, attempt by attempt (MostOf in attempts.h)
  Notice too_dear = InfoType::재화부족;
  Log log = {};                // saved with the change, which needs a service that listens
  bool log_tries = false;      // it tells of a try without the goods too
  bool needs_service = false;  // without a log too: while it is silent, the player is told and nothing changes
  std::function<void()> change = nullptr;  // saves that it asks for go with the action's own
  std::vector<_Reword_Item> gain = {};
  bool save_soon = false;  // in place of at once: for what is done again and again, as by a held button
  // With these the action saves at once and waits for the answer. A refusal takes back all that the player's tables
  // keep; what they don't keep, and all that is shown, belongs into `tell`.
  std::vector<backend::Request> requests = {};
  // Asked in the same breath, done or refused: how what he shares with others looks now. Its answer is taken first.
  struct Look {
    backend::Request request;
    std::function<void(const backend::Answer&)> take;
  };
  std::optional<Look> look = {};
  std::function<void(const backend::Answer&)> refused = nullptr;  // in place of the notice of a network error
  Log log_after = {};                                             // of what is done also while the service is silent
  std::function<void()> tell = nullptr;

  // All that a run can cost now, one sum a kind.
  std::vector<_Reword_Item> Price() const;
  // The first thing that stands in the way, if anything does. Only the service may still refuse.
  std::optional<Notice> WhyNot() const;
  bool WouldRun() const { return !WhyNot(); }
  bool WouldRunOrTell() const;  // tells the player why not, as before a question or another screen

  // Tells whether it was done. One within another's `change` is an error and does nothing; `tell` may run the next.
  bool Run() const;
};
