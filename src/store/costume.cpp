#include "store/costume.h"

bool Costume::Buy_All_The_Normal_Costumes() const {
  const auto has_all = [](const Parts& type) {
    return std::ranges::all_of(type.items, [](const Costume_Item& item) {
      return item.Is_Buy || item.costume_Purchase_Type != Costume_Purchase_Type::기본;
    });
  };
  return std::ranges::all_of(parts | std::views::take(static_cast<size_t>(Costume_Parts_Type::무기)), has_all);
}
