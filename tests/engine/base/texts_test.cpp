#include "engine/base/texts.h"

#include <gtest/gtest.h>

#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/base/temporary_folder.h"

namespace {

TEST(Texts, ReadsItsTablesAndKeepsTheSoundOnes) {
  const engine::TemporaryFolder temporary;
  const std::filesystem::path& folder = temporary.path;
  std::ofstream(folder / "상점.json") << R"({"구매": ["구매", "Buy"], "가격": ["{0}골드", "{0} gold"]})";
  std::ofstream(folder / "broken.json") << R"({"half": ["only Korean"]})";
  engine::ExpectErrors expected;
  engine::Texts texts(folder);

  EXPECT_EQ(expected.errors.size(), 1);
  EXPECT_EQ(texts.Tables(), std::vector<std::string>{"상점"});
  EXPECT_EQ(texts.Keys("상점"), (std::vector<std::string>{"구매", "가격"}));
  EXPECT_EQ(texts.Find("상점", "가격"), "{0}골드");
  texts.Select(engine::Texts::Language::English);
  EXPECT_EQ(texts.Find("상점", "가격"), "{0} gold");
  EXPECT_EQ(texts.Either("하나", "one"), "one");
  EXPECT_EQ(texts.Find("상점", "환불"), "");
  EXPECT_FALSE(texts.Has("없음", "구매"));
}

TEST(Device, OpensOnlyWebAddresses) {
  for (const char* address : {"file:///etc/passwd", "javascript:alert(1)", "", "https://a b", "--help"}) {
    EXPECT_FALSE(engine::device::OpenLink(address)) << address;
  }
}

}  // namespace
