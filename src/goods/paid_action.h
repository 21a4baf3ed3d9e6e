#pragma once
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
  Log log = {};  // when it can't be written, the player is told and nothing changes
  std::function<void()> change = nullptr;
  std::vector<_Reword_Item> gain = {};
  // Saved in one transaction with the tables that keep the price and the gain: at once, some seconds later, or with the
  // next save of anything.
  std::vector<TableList> tables = {};
  float save_after = 0;
  std::function<void()> tell = nullptr;

  // Tells whether it was done. While one runs, another does nothing, so that a second tap can't buy twice.
  bool Run() const;
};
