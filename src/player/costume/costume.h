#pragma once
#include "server/tables/codec.h"

enum class Costume_Parts_Type { 머리, 얼굴, 상의, 하의, 무기, 채팅창 };
enum class Costume_Purchase_Type { 기본, 이벤트한정, 인앱상품, 리뉴얼무기 };

// What a character wears, by the parts' numbers.
struct Current_Costume {
  int Hair_Num = 0;
  int Eyes_Num = 0;
  int Top_Num = 0;
  int Bottom_Num = 0;
  int Weapon_Num = 0;
  int Chat_Window_Num = 0;
  STORED_MEMBERS(Current_Costume, Hair_Num, Eyes_Num, Top_Num, Bottom_Num, Weapon_Num, Chat_Window_Num)
};

// The owned and the worn costume parts.
class Costume {
 public:
  Costume();

  static constexpr int Normal_Costume_Price = 5000, Premium_Costume_Price = 350000;  // in spinel

  struct Costume_Item {
    Costume_Purchase_Type costume_Purchase_Type{};
    engine::Property<bool> Is_Buy;  // setting it fills the slot of its type
  };
  using Items = std::vector<Costume_Item>;

  // All parts of a type, of which the first belongs to every player, and the number of the one that he wears.
  struct Parts {
    Items items;
    engine::Property<int> Num;

    bool HasAllBasic() const;
  };

  static constexpr std::array<int, 4> DollType_HairNum = {21, 22, 24, 25};  // drawn above the eyes

  Parts& Of(Costume_Parts_Type type) { return parts.at(static_cast<size_t>(type)); }

  Costume_Item& Of(Costume_Parts_Type type, int number) { return Of(type).items.at(static_cast<size_t>(number)); }
  Current_Costume Worn() const;

  // The points of gold gain (hair, eyes) or EXP gain (tops, bottoms) that owning a part gives.
  static int GainOf(Costume_Parts_Type type, Costume_Purchase_Type kind);
  void FillSlot(Costume_Parts_Type type);

  std::array<Parts, 6> parts{{{Items(38)}, {Items(32)}, {Items(40)}, {Items(34)}, {Items(88)}, {Items(2)}}};
};
