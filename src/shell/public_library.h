#pragma once
#include "engine/format.h"
#include "engine/texts.h"
#include "shell/text_tables.h"

namespace backend {
struct Answer;
}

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

  // current ÷ max in steps of 1/10000, at most 1; 0 where max is 0.
  static float Change_BigIntegerToFloat(const BigInteger& current, const BigInteger& max);
  // By double where that holds the product, else by the factor's whole part.
  static BigInteger MultiplyBigIntegerAndDouble(const BigInteger& value, double factor);

  static void NoticePoPUP(const std::string& message);
  static void NoticePoPUP_Global(InfoType kind);
  static void NoticePoPUP_Global_To_Direct(std::string_view korean, std::string_view other);
  static std::string Global_To_Direct_Context(std::string_view korean, std::string_view other) {
    return std::string(engine::Texts::Get().Either(korean, other));
  }
};
