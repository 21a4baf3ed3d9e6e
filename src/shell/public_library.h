#pragma once
#include "engine/base/format.h"
#include "engine/base/texts.h"
#include "shell/text_tables.h"

namespace backend {
struct Answer;
}
enum class Reword;
struct _Reword_Item;

// Helpers that every feature calls: amounts in short units, notices, game logs.
class Publiclibrary {
 public:
  // The two highest groups of four digits with their units: "123만4567", or "123.4567A" in English.
  static std::string Change_Unit(const BigInteger& number);
  // Whole numbers by Change_Unit, others with up to four decimals.
  template <typename T>
  static std::string NumberToString(const T& number) {
    if constexpr (std::is_floating_point_v<T>) {
      return engine::Format("{0:0.####}", number);
    } else {
      return Change_Unit(BigInteger(engine::ValueOf(number)));
    }
  }
  // The same, but of others only the whole part.
  static std::string NumberToUnit(double number);
  static std::string IntToString(int number) { return engine::Format("{0:N0}", number); }
  // How much or many there are of what stands beside it: "×20", and in Korean with that screen's own sign.
  static std::string Times(const std::string& amount, std::string_view korean_sign = "X ") {
    return Global_To_Direct_Context(korean_sign, "×") + amount;
  }
  static std::string Times(const BigInteger& amount, std::string_view korean_sign = "X ") {
    return Times(Change_Unit(amount), korean_sign);
  }

  // current ÷ max in steps of 1/10000, at most 1; 0 where max is 0.
  static float Change_BigIntegerToFloat(const BigInteger& current, const BigInteger& max);
  // By double where that holds the product, else by the factor's whole part.
  static BigInteger MultiplyBigIntegerAndDouble(const BigInteger& value, double factor);

  // What answers a tap sounds like a refusal, unless the tap has paid, won or been given a sound of its own.
  static void NoticePoPUP(const std::string& message);
  static void NoticePoPUP_Global(InfoType kind);
  static void NoticePoPUP_Global_To_Direct(std::string_view korean, std::string_view other);
  static std::string Global_To_Direct_Context(std::string_view korean, std::string_view other) {
    return std::string(engine::Texts::Get().Either(korean, other));
  }

  // Writes into the game's log: it is stored in one transaction with what has changed by the end of the frame. While
  // the service is silent, it fails, and then nothing of what it tells may happen.
  static backend::Answer Insert_Log(const std::string& title, const Json& content);
  // The same for what happens anyway.
  static void Queue_Log(const std::string& title, const Json& content);

  // --- Goods (src/goods/goods.cpp) ---

  // The names of the goods in mails, coupons and charts. An unknown name means spinel, and goods without a name are
  // written as spinel.
  static std::string PostRewordToName(Reword reword);
  static Reword PostNameToReword(std::string_view Word);
  // Whether the player can pay that much. What has no amount of its own is paid in spinel.
  static bool 재화구매가능확인(Reword reword, const BigInteger& Count);
  // Adds to what the player holds; a negative count spends. Saves nothing.
  static void 재화값변동(Reword reword, const BigInteger& Count);
  static BigInteger 재화_현재보유개수(Reword reword);
};
