#include "store/costume.h"

bool Costume::Buy_All_The_Normal_Costumes() const {
  return std::ranges::all_of(
      std::array{&Costume_Item_Hairs, &Costume_Item_Eyes, &Costume_Item_Top, &Costume_Item_Bottom},
      [](const Items* items) {
        return std::ranges::all_of(*items, [](const Costume_Item& item) {
          return item.Is_Buy || item.costume_Purchase_Type != Costume_Purchase_Type::기본;
        });
      });
}
