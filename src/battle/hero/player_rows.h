#pragma once
#include "battle/hero/player_look.h"
#include "server/tables/table_name.h"

// Another player's rows. He wrote them, so whatever is taken from them is checked: what is missing, makes no sense or
// lies outside its column's range reads as none, and a number is brought within the limits that are given here.
//
//   PlayerRows::Read(id, {"Weapon", "Costume"}, [self = Ref(this)](const PlayerRows& rows) {
//     if (self && !rows.Failed()) self->figure->Show(rows.Look());
//   });
//
// A path leads through objects, lists and JSON texts: "Awakening/Awakening_weapon_Num", "Count/3".
class PlayerRows {
 public:
  static constexpr int kMost = std::numeric_limits<int>::max();

  // Only the columns can be read that their tables' rules open to others.
  static void Read(const std::string& player, std::vector<TableName> tables,
                   std::function<void(const PlayerRows&)> then);

  // Of several players by one request, in their order. All fail or none.
  static void ReadAll(const std::vector<std::string>& players, std::vector<TableName> tables,
                      std::function<void(const std::vector<PlayerRows>&)> then);

  bool Failed() const { return failed_; }
  bool Empty() const { return rows_.empty(); }  // he has none of the rows

  Json Find(TableName table, std::string_view path) const;  // unchecked; null where there is nothing
  std::string Text(TableName table, std::string_view path) const;
  std::optional<BigInteger> Big(TableName table, std::string_view path) const;  // not below 0
  std::optional<int> Number(TableName table, std::string_view path, int most = kMost) const;
  template <typename E>
  std::optional<E> Kind(TableName table, std::string_view path) const {
    const auto number = Number(table, path, static_cast<int>(engine::EnumCount<E>()) - 1);
    return number && engine::IsMember(static_cast<E>(*number)) ? std::optional(static_cast<E>(*number)) : std::nullopt;
  }

  // From the tables Weapon, Costume, PlayerInfo (his job) and Contents (his armour), as far as these were read;
  // `otherwise` is worn by who has no costume.
  PlayerLook Look(const Current_Costume& otherwise = {}) const;

 private:
  static PlayerRows From(const Json* body, const std::vector<TableName>& tables);  // none has failed

  std::map<TableName, Json> rows_;
  bool failed_ = false;
};
