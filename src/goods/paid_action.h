#pragma once
#include "backend/request.h"
#include "goods/reword.h"
#include "server/tables/table_list.h"
#include "shell/text_tables.h"

// What every growth screen does when the player buys something: check, write the log, pay, change, save and tell. A
// step that isn't given is left out.
//
//   PaidAction{
//       .conditions = {{weapon.Weapon_Type < kLast, InfoType::최대강화}},
//       .price = {{Reword::스피넬, cost}, {Reword::커버스톤, 10}},
//       .log = {"무기승급", {{"단계", *weapon.Weapon_Type}, {"비용", Publiclibrary::Change_Unit(cost)}}},
//       .change = [&] { ++weapon.Weapon_Type; },
//       .tables = {TableList::Weapon},
//       .tell = [&] { Publiclibrary::NoticePoPUP_Global(InfoType::강화성공); },
//   }.Run();
//
// A reward is one without a price. Where the service has a say, as over a mail, a receipt or a guild's goods, its
// requests go in the transaction of the save:
//
//   PaidAction{.gain = goods, .requests = {backend::ReceiveMail(kind, id)}, .tell = [&] { FoldAway(); }}.Run();
struct PaidAction {
  using Notice = std::variant<InfoType, std::string>;
  struct Condition {
    bool holds;
    Notice notice;  // shown where it doesn't
  };
  struct Log {
    std::string title;
    Json content = Json::object();
  };
  static constexpr float kWithNextSave = std::numeric_limits<float>::infinity();

  std::vector<Condition> conditions = {};
  std::vector<_Reword_Item> price = {};  // positive counts
  Notice too_dear = InfoType::재화부족;
  Log log = {};                            // when it can't be written, the player is told and nothing changes
  bool ask_status = false;                 // in place of a log: the same when the service doesn't tell its status
  std::function<void()> change = nullptr;  // saves that it asks for go with the action's own
  std::vector<_Reword_Item> gain = {};
  // Saved in one transaction with the tables that keep the price and the gain: at once, some seconds later, or with the
  // next save of anything.
  std::vector<TableList> tables = {};
  float save_after = 0;
  // With these the action saves at once and waits for the answer. A refusal takes back all that the player's tables
  // keep; what they don't keep, and all that is shown, belongs into `tell`.
  std::vector<backend::Request> requests = {};
  std::function<void(const backend::Answer&)> refused = nullptr;  // in place of the notice of a network error
  Log log_after = {};                                             // of what was done; nothing waits for it
  std::function<void()> tell = nullptr;

  // Tells whether it was done. One within another's `change` is an error and does nothing; `tell` may run the next.
  bool Run() const;
};
