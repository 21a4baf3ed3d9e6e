#include "server/text_cipher.h"

#include <gtest/gtest.h>

namespace {

TEST(TextCipherTest, GivesBackWhatTheKeyHid) {
  for (const std::string text : {"", "a", "fifteen letters", "sixteen letters!", "웨이블레이드의 긴 이야기와 그 끝"}) {
    const std::string hidden = Encrypt(text, "0123456789abcdef");
    EXPECT_EQ(Decrypt(hidden, "0123456789abcdef and more"), text);
  }
  // As any other program with this cipher writes it.
  EXPECT_EQ(Encrypt("hello", "key"), "1+mc64kKJxFfTaOb00O/Zw==");
  EXPECT_THROW(Decrypt("not Base64!", "key"), std::invalid_argument);
  EXPECT_THROW(Decrypt("AAAA", "key"), std::invalid_argument);
}

}  // namespace
