#include "engine/base/format.h"

#include <gtest/gtest.h>

namespace {

using engine::Argument;
using engine::Format;

TEST(Format, FillsNumbersByTheirPattern) {
  const struct {
    const char* pattern;
    Argument value;
    const char* shown;
  } cases[] = {
      {"0", 12.5, "13"},
      {"0", -12.5, "-13"},
      {"0", 0.49, "0"},
      {"0", 9.5, "10"},
      {"00", int64_t{7}, "07"},
      {"000", int64_t{1234}, "1234"},
      {"0.#", 0.05, "0.1"},
      {"0.##", 3.0, "3"},
      {"0.##", 1.005, "1.01"},
      {"0.##", 1234567.891, "1234567.89"},
      {"0.##", -0.001, "0"},
      {"0.##", 0.1 + 0.2, "0.3"},
      {"0.####", 0.123456, "0.1235"},
      {"0.#####", 0.1f, "0.1"},
      {"0.##", 16777216.f, "16777220"},
      {"0.##", 1e20, "100000000000000000000"},
      {"0.##", 1e-20, "0"},
      {"0.0#", 2.0, "2.0"},
      {"0.0#", 2.256, "2.26"},
      {"0.00", 99.999, "100.00"},
      {"0.00", int64_t{5}, "5.00"},
      {"N0", int64_t{1200000}, "1,200,000"},
      {"N0", int64_t{-999}, "-999"},
      {"N0", 999999.5, "1,000,000"},
      {"N2", 1234.5, "1,234.50"},
      {"N2", BigInteger("123456789012345678901"), "123,456,789,012,345,678,901.00"},
      {"0.##", std::string("없음"), "없음"},
      {"", 12.5, "12.5"},
      {"", 100.0, "100"},
      {"", 0.30000001f, "0.3"},
      {"", std::numeric_limits<uint64_t>::max(), "18446744073709551615"},
      {"0.#", std::numeric_limits<double>::infinity(), "∞"},
      {"", std::numeric_limits<float>::quiet_NaN(), "NaN"},
  };
  for (const auto& [pattern, value, shown] : cases) {
    EXPECT_EQ(engine::FormatValue(value, pattern), shown) << '"' << pattern << '"';
  }
}

TEST(Format, FillsTimesByTheirPattern) {
  const engine::ServerTime time(2026, 3, 9, 15, 4, 5);
  EXPECT_EQ(Format("{0:yyyy}-{0:MM}-{0:dd} {0:HH}:{0:mm}:{0:ss}", time), "2026-03-09 15:04:05");
  EXPECT_EQ(Format("{0:yyyy-MM-dd tt hh:mm:ss}", time), "2026-03-09 PM 03:04:05");
  EXPECT_EQ(Format("{0:hh}", engine::ServerTime(2026, 3, 9)), "12");
}

TEST(Format, NeverFails) {
  EXPECT_EQ(Format("{1}/{0}/{2}", 1, "b"), "b/1/");
  EXPECT_EQ(Format("Lv.{0}", 1, 2), "Lv.1");
  EXPECT_EQ(Format("{{{0}}} {", 1), "{1} {");
  EXPECT_EQ(Format("{x} {0 } {0:} }", 1), "{x} {0 } 1 }");
  EXPECT_EQ(Format("{99999999999999999999}", 1), "{99999999999999999999}");
  EXPECT_EQ(Format("<color=#{0}>+ {1:0.#}</color>%", "FFBF00", 2.25f), "<color=#FFBF00>+ 2.3</color>%");
}

}  // namespace
