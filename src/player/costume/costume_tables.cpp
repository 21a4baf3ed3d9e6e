#include "player/costume/costume.h"
#include "server/tables/table.h"

namespace {

// By Costume_Parts_Type.
struct PartColumns {
  const char *worn, *owned;
};
constexpr std::array<PartColumns, 6> kParts{{{"Hair_Num", "Hair"},
                                             {"Eyes_Num", "Eyes"},
                                             {"Top_Num", "Top"},
                                             {"Bottom_Num", "Bottom"},
                                             {"Weapon_Num", "Weapon"},
                                             {"Chat_Window_Num", "ChatWindow"}}};

// Owned parts were flags once.
bool HasFlags(const Json& parts) { return parts.is_array() && std::ranges::any_of(parts, &Json::is_boolean); }

void SetOwned(Costume::Items& items, const std::vector<bool>& owned) {
  for (size_t i = 0; i < items.size(); ++i) items[i].Is_Buy = i < owned.size() && owned[i];
}

const TableRules kCostumeRules{"Costume", {.order = 604, .open = {"Current_Coustume"}}};
const TableOf<Costume> kCostume("Costume", [](auto& table) {
  table.Object("Current_Coustume", [](auto& worn) {
    for (size_t type = 0; type < kParts.size(); ++type) {
      worn.Column(kParts[type].worn, [type](Costume& costume) -> auto& { return costume.parts[type].Num; });
    }
  });
  for (size_t type = 0; type < kParts.size(); ++type) {
    table.template Custom<OxList>(
        kParts[type].owned,
        [type](Costume& costume) {
          std::vector<bool> owned;
          for (const Costume::Costume_Item& item : costume.parts[type].items) owned.push_back(item.Is_Buy);
          return owned;
        },
        [type](Costume& costume, const Json& parts) {
          std::vector<bool> owned;
          if (HasFlags(parts)) {
            for (const Json& part : parts) {
              if (part.is_boolean()) owned.push_back(part.get<bool>());
            }
          } else {
            OxList::Read(parts, owned);
          }
          // Nobody is without a chat window.
          if (owned.empty() && type == static_cast<size_t>(Costume_Parts_Type::채팅창)) owned = {true};
          SetOwned(costume.parts[type].items, owned);
        },
        [type](Costume& costume) { SetOwned(costume.parts[type].items, {true}); });
  }
  table.AfterRead([](Costume& costume, const Json& row) {
    for (const Costume::Parts& type : costume.parts) CheckRange(type.Num, 0, std::ssize(type.items) - 1);
    return std::ranges::any_of(kParts, [&](const PartColumns& columns) {
      return row.contains(columns.owned) && HasFlags(row.at(columns.owned));
    });
  });
});

}  // namespace
